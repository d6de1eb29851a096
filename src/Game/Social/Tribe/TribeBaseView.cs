namespace Pellorin.Social;

/// <summary>The base class for the tabs of the tribe screen.</summary>
public abstract class TribeBaseView : DravelObject
{
    public enum Type { none = -1, chat, profile, search, create, tribeProfileView }

    public abstract Type type { get; }

    /// <summary>
    /// Updates the tab when the player selects it. The data is the server's response with the tribe to display, or null for the player's
    /// own tribe.
    /// </summary>
    public abstract void SetData(object? data);

    /// <summary>Returns a callback that calls the given one, unless the game has reloaded before the server responds.</summary>
    /// <remarks>
    /// Meant for requests that cost something. Their response must also be processed if this view no longer exists, for example because the
    /// window was resized.
    /// </remarks>
    protected static Request.CallbackHandler UntilSessionEnds(Request.CallbackHandler callback)
    {
        var player = _player;
        return result =>
        {
            if (!player.IsDestroyed)
                callback(result);
        };
    }
}
