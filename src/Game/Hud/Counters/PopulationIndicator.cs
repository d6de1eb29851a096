namespace Pellorin.Hud;

public sealed class PopulationIndicator : Indicator;
