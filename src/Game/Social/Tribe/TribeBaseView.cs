namespace Pellorin.Social;

/// <summary>What a tab of the tribe's screen shows.</summary>
public abstract class TribeBaseView : DravelObject
{
    public enum Type { none = -1, chat, profile, search, create, tribeProfileView }

    public abstract Type type { get; }

    /// <summary>The tab was chosen.</summary>
    /// <param name="data">What it is to show, if that is not the player's own tribe.</param>
    public abstract void SetData(object? data);
}
