namespace Pellorin.Social;

/// <summary>What a tab of the tribe's screen shows.</summary>
public abstract class TribeBaseView : DravelObject
{
    public enum Type { none = -1, chat, profile, search, create, tribeProfileView }

    public abstract Type type { get; }

    /// <summary>The tab was chosen.</summary>
    /// <param name="data">What it is to show, if that is not the player's own tribe.</param>
    public abstract void SetData(object? data);

    /// <summary>For what costs something: the answer counts as long as he plays on, also when this page was made anew for another window.</summary>
    protected static Request.CallbackHandler WhilePlaying(Request.CallbackHandler callback)
    {
        var player = _player;
        return result =>
        {
            if (!player.IsDestroyed)
                callback(result);
        };
    }
}
