namespace Pellorin.Ui;

/// <summary>
/// The base class of screens, which slide in over the city: full pages, sheets at the lower edge, and tool bars. <see cref="Navigator"/>
/// opens and closes them.
/// </summary>
public class BaseScreen : DravelObject
{
    /// <summary>How a screen treats the city behind it.</summary>
    public enum OverlayMode
    {
        /// <summary>The city stays visible, and the camera moves to the building or ship that the screen is about.</summary>
        gradient = 0,

        /// <summary>The city is dimmed and blurred. For pages that cover most of the window.</summary>
        solid = 1,

        /// <summary>The city stays visible and usable, and the camera does not move. For tool bars.</summary>
        none = 2,
    }

    public enum MoveType { upDown = 0, leftRight = 1 }

    /// <summary>
    /// The token of this screen's request to send the player's actions to the server more often. Null if there is no such request.
    /// </summary>
    Guid? agileFlushToken;

    public OverlayMode overlayMode { get; internal set; } = OverlayMode.solid;
    public MoveType moveType { get; init; }
    public Navigator.ScreenType type { get; internal set; }

    /// <summary>
    /// Whether the screen is open. Set to false when the screen starts to slide out. Touches then reach what lies behind the screen.
    /// </summary>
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

    /// <summary>The local position of the open screen. Null until the screen is first shown.</summary>
    internal Vector3? reservedPosition { get; set; }

    internal CanvasGroup touches { get; } = new();

    public virtual void Open(ScreenArgs? args)
    {
        transitionCompleted = false;
        Set(args);
    }

    /// <summary>Applies new arguments, also while the screen is open. Null keeps the previous arguments.</summary>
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

    /// <summary>Called when the screen has finished sliding out. Hides the screen.</summary>
    public virtual void OnPopTransitionCompleted()
    {
        transitionCompleted = true;
        Transform.LocalPosition = reservedPosition!.Value;
        Closed();
        SceneObject.Active = false;
    }

    /// <summary>Called when the screen starts to slide out. Called twice if another screen replaces this one.</summary>
    public virtual void StartClosing() => transitionCompleted = false;

    /// <summary>
    /// Called when the screen has disappeared, and before it switches to the next or previous building. Subclasses unsubscribe from events
    /// here.
    /// </summary>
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

    /// <summary>Closes the open screen. Called by the close button in the screen's corner.</summary>
    public void Close() => _navigator.OverlayClicked();
}
