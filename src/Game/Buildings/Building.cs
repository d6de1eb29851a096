using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>A building of the player's city.</summary>
public class Building : MapElement
{
    public enum State { none = -1, normal = 0, underConstruction = 1, opening = 2, preview = 4 }

    public State state { get; protected set; } = State.none;
    public int level { get; set; }

    /// <summary>Seconds.</summary>
    public int constructionRemainingTime => countdownRemaining;
}
