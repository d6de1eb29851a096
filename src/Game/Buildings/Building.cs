using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>A building of the player's city.</summary>
public class Building : MapElement
{
}
