namespace Pellorin.Ui;

/// <summary>A panel that slides over the city. <see cref="Navigator"/> opens and closes it.</summary>
public class BaseScreen : DravelObject
{
    /// <summary>What happens to the city behind the screen.</summary>
    public enum OverlayMode
    {
        /// <summary>It stays as it is, and the camera looks at the screen's owner.</summary>
        gradient = 0,

        /// <summary>It is dimmed and blurred.</summary>
        solid = 1,

        none = 2,
    }

    public enum MoveType { upDown = 0, leftRight = 1 }

    /// <summary>Held while batches go out more often for this screen's sake.</summary>
    Guid? agileFlushToken;

    public OverlayMode overlayMode { get; internal set; } = OverlayMode.solid;
    public MoveType moveType { get; init; }
    public Navigator.ScreenType type { get; internal set; }

    /// <summary>From the push until the screen begins to slide out. Touches go through it by then, to what is behind.</summary>
    public bool opened
    {
        get;
        internal set
        {
            field = value;
            touches.CatchesTouches = value;
        }
    }

    /// <summary>Whether it has come to rest.</summary>
    public bool transitionCompleted { get; private set; }

    /// <summary>What the screen is about.</summary>
    public MapElement? owner { get; private set; }

    public Dictionary<string, object>? payload { get; protected set; }

    /// <summary>Where it rests when it is open; null until it is first shown.</summary>
    internal Vector3? reservedPosition { get; set; }

    internal CanvasGroup touches { get; } = new();

    public virtual void Open(ScreenArgs? args)
    {
        transitionCompleted = false;
        Set(args);
    }

    /// <summary>Takes new arguments, also while the screen is open. Without any the old ones stay.</summary>
    public virtual void Set(ScreenArgs? args)
    {
        if (args != null)
            (owner, payload) = (args.owner, args.payload);
    }

    /// <summary>Shows the present state.</summary>
    public virtual void RefershElements()
    {
    }

    /// <summary>Called when the screen has slid in.</summary>
    public virtual void OnPushTransitionCompleted() => transitionCompleted = true;

    /// <summary>Called when the screen has slid out.</summary>
    public virtual void OnPopTransitionCompleted()
    {
        transitionCompleted = true;
        Transform.LocalPosition = reservedPosition!.Value;
        Closed();
        SceneObject.Active = false;
    }

    /// <summary>Called when the screen begins to slide out; twice if another one takes its place.</summary>
    public virtual void StartClosing() => transitionCompleted = false;

    /// <summary>Called once for each opening, when the screen is gone. Unsubscribe here.</summary>
    public virtual void Closed()
    {
    }

    /// <summary>What the player does reaches the server sooner from now on, until the screen is gone, whichever way it goes.</summary>
    protected void SendOften() => agileFlushToken ??= _networkManager.RequestAgileFlushStart();

    protected override void OnDeactivated()
    {
        if (agileFlushToken is { } token)
            NetworkManager.instance?.RequestAgileFlushStop(token);
        agileFlushToken = null;
    }

    /// <summary>The player has had enough of it.</summary>
    internal virtual void Leave() => _navigator.Pop(quick: false);

    /// <summary>What the cross in the corner does.</summary>
    public void Close() => _navigator.OverlayClicked();
}
