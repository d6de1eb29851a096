namespace Pellorin.Buildings;

/// <summary>A building that only decorates the city, such as a statue or a floor tile.</summary>
public class Decorative : Building;
