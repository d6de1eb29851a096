namespace Pellorin.Ui;

/// <summary>The base class of screens, such as full pages, sheets at the lower edge of the window, and tool bars.</summary>
/// <remarks>Screens slide in over the city. <see cref="Navigator"/> opens and closes them.</remarks>
public class BaseScreen : DravelObject
{
    /// <summary>Determines how the city behind a screen is displayed, and whether it stays usable.</summary>
    public enum OverlayMode
    {
        /// <summary>The city stays visible, and the camera moves to the building that the screen is about.</summary>
        gradient = 0,

        /// <summary>The city is dimmed and blurred, as behind pages that cover most of the window.</summary>
        solid = 1,

        /// <summary>The city stays visible and usable, as behind tool bars, and the camera does not move.</summary>
        none = 2,
    }

    public enum MoveType { upDown = 0, leftRight = 1 }

    /// <summary>
    /// The id of this screen's request to send the player's actions to the server more often, or null if the screen has made no such
    /// request.
    /// </summary>
    Guid? agileFlushToken;

    public OverlayMode overlayMode { get; internal set; } = OverlayMode.solid;
    public MoveType moveType { get; init; }
    public Navigator.ScreenType type { get; internal set; }

    /// <summary>Whether the screen is open and has not started to slide out.</summary>
    /// <remarks>When the screen starts to slide out, touches reach what lies behind it.</remarks>
    public bool opened
    {
        get;
        internal set
        {
            field = value;
            touches.CatchesTouches = value;
        }
    }

    /// <summary>Whether the screen has finished sliding in or out.</summary>
    public bool transitionCompleted { get; private set; }

    /// <summary>The map element that the screen is about, such as a building. Null for screens without one.</summary>
    public MapElement? owner { get; private set; }

    /// <summary>Additional arguments with which the screen was opened, such as "selectedTab".</summary>
    public Dictionary<string, object>? payload { get; protected set; }

    /// <summary>The local position of the screen while it is open, or null if the screen has not been shown yet.</summary>
    internal Vector3? reservedPosition { get; set; }

    internal CanvasGroup touches { get; } = new();

    public virtual void Open(ScreenArgs? args)
    {
        transitionCompleted = false;
        Set(args);
    }

    /// <summary>Applies new arguments, such as another building, when the screen opens or while it is open.</summary>
    /// <remarks>Null keeps the previous arguments.</remarks>
    public virtual void Set(ScreenArgs? args)
    {
        if (args != null)
            (owner, payload) = (args.owner, args.payload);
    }

    /// <summary>Updates everything that the screen displays.</summary>
    public virtual void RefershElements()
    {
    }

    /// <summary>Called when the screen has finished sliding in.</summary>
    public virtual void OnPushTransitionCompleted() => transitionCompleted = true;

    /// <summary>Called when the screen has finished sliding out, to hide it completely.</summary>
    public virtual void OnPopTransitionCompleted()
    {
        transitionCompleted = true;
        Transform.LocalPosition = reservedPosition!.Value;
        Closed();
        SceneObject.Active = false;
    }

    /// <summary>Called when the screen starts to slide out.</summary>
    /// <remarks>Called twice if another screen replaces this screen.</remarks>
    public virtual void StartClosing() => transitionCompleted = false;

    /// <summary>Called when the screen has closed, so that subclasses can unsubscribe from events.</summary>
    /// <remarks>Also called before the screen switches to the next or previous building.</remarks>
    public virtual void Closed()
    {
    }

    /// <summary>Makes the client send the player's actions to the server more often until this screen is hidden.</summary>
    protected void SendActionsMoreOften() => agileFlushToken ??= _networkManager.RequestAgileFlushStart();

    protected override void OnDeactivated()
    {
        if (agileFlushToken is { } token)
            NetworkManager.instance?.RequestAgileFlushStop(token);
        agileFlushToken = null;
    }

    /// <summary>
    /// Closes the screen at the player's request: after a click on its close button or beside the screen, or with the Back key.
    /// </summary>
    internal virtual void Leave() => _navigator.Pop(quick: false);

    /// <summary>Closes the screen as if the player had clicked the close button in its corner.</summary>
    public void Close() => _navigator.OverlayClicked();
}
