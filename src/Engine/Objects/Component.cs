namespace Pellorin.Engine;

/// <summary>Base class for everything that gives a scene object its behavior or appearance.</summary>
/// <remarks>
/// The engine calls the hooks of a component on the game thread, for example when the object is created, and logs their errors. Hooks that
/// would run often are separate interfaces, such as <see cref="IFrameHook"/>, so that only the components that implement them cost time.
/// </remarks>
public abstract class Component : Destroyable
{
    bool enabled = true;

    public SceneObject SceneObject { get; internal set; } = null!;
    public Transform Transform => SceneObject.Transform;

    /// <summary>Whether this component is switched on. A disabled component is not called for frames and touches.</summary>
    /// <remarks>Its delayed calls continue.</remarks>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value || IsDestroyed)
                return;
            enabled = value;
            if (SceneObject?.Scene != null)
                Lifecycle.Refresh(this);
        }
    }

    /// <summary>Whether this component is enabled, and its object and all parents of the object are active.</summary>
    public bool IsActive { get; internal set; }

    internal bool IsCreated { get; set; }
    internal bool IsStarted { get; set; }

    /// <summary>The lists of frame and touch hooks that contain this component, as one bit for each list.</summary>
    internal int ListedIn { get; set; }

    internal List<Timer>? Timers { get; set; }

    /// <summary>Called once, when this component's object becomes active in a scene for the first time.</summary>
    /// <remarks>
    /// All objects that were added together with it exist by then. The task is not awaited; if it fails, the error is logged.
    /// </remarks>
    protected internal virtual Task OnCreated() => Task.CompletedTask;

    protected internal virtual void OnActivated() { }

    protected internal virtual void OnDeactivated() { }

    /// <summary>Called once, before the first frame in which this component is active.</summary>
    protected internal virtual void OnStarted() { }

    protected internal virtual void OnDestroyed() { }

    public T? Get<T>() where T : class => SceneObject.Get<T>();

    /// <summary>Destroys only this component, not its object, at the end of the current frame.</summary>
    public void Destroy() => Lifecycle.Destroy(this);

    /// <summary>Calls the action once after a delay in seconds, unless this component is destroyed before then.</summary>
    /// <remarks>
    /// The action is also called if the object is inactive by then. Delayed calls run after the input handling of each frame. So with a
    /// delay of 0, a call that is requested by a click runs in the same frame, and most others in the next one.
    /// </remarks>
    public void Delay(Action call, float seconds) => App.Timers.Add(this, call, seconds, 0);

    /// <summary>Calls the action after <paramref name="firstAfter"/> seconds, and then every <paramref name="interval"/> seconds.</summary>
    /// <remarks>Requesting the same action twice runs it twice as often.</remarks>
    public void Repeat(Action call, float firstAfter, float interval) => App.Timers.Add(this, call, firstAfter, interval);

    /// <summary>Cancels all delayed and repeated calls of the given action.</summary>
    public void CancelDelay(Action call) => Timers?.RemoveAll(timer => timer.Drop(call));

    public void CancelDelays() => Timers?.RemoveAll(timer => timer.Drop(timer.Call));

    public override string ToString() => $"{GetType().Name} of {SceneObject}";
}

/// <summary>A component that is called in every frame while it is active.</summary>
public interface IFrameHook
{
    void OnFrame();
}

/// <summary>A component that is called late in every frame, after other components and animations have moved all objects.</summary>
public interface ILateFrameHook
{
    void OnLateFrame();
}

/// <summary>
/// A component that handles touches of the game world. It is called in every frame, after the user interface has handled its own touches.
/// </summary>
public interface ITouchHook
{
    void OnTouches();
}

/// <summary>A component that is called when its object enters or leaves the camera's view.</summary>
public interface IVisibilityHook
{
    void OnVisible();

    void OnInvisible();
}

/// <summary>A component that is called when the window is minimized or restored, and when the computer wakes from sleep.</summary>
public interface IAppPauseHook
{
    void OnAppPause(bool paused);
}

/// <summary>A component that is called when the window gains or loses the keyboard focus.</summary>
public interface IAppFocusHook
{
    void OnAppFocus(bool focused);
}

/// <summary>A component that is called before the application ends.</summary>
public interface IAppQuitHook
{
    void OnAppQuit();
}
