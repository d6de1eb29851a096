namespace Pellorin.Engine;

/// <summary>
/// Behaviour of a scene object. Hooks are called by the engine on the game thread; an error in one is logged and goes no
/// further. What would run often is an interface (<see cref="IFrameHook"/> and its neighbours), so that only those who
/// need it pay for it.
/// </summary>
public abstract class Component : Mortal
{
    bool enabled = true;

    public SceneObject SceneObject { get; internal set; } = null!;
    public Transform Transform => SceneObject.Transform;

    /// <summary>A disabled component gets no frames; its delayed calls and tweens go on.</summary>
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

    /// <summary>Enabled, on an object that is active with all its parents.</summary>
    public bool IsActive { get; internal set; }

    internal bool IsCreated { get; set; }
    internal bool IsStarted { get; set; }

    /// <summary>The hook lists that hold this component, a bit for each.</summary>
    internal int ListedIn { get; set; }

    internal List<Timer>? Timers { get; set; }

    /// <summary>
    /// Once, when the object first comes to life, with its whole tree in place. Nobody awaits the task; its failure is logged.
    /// </summary>
    protected internal virtual Task OnCreated() => Task.CompletedTask;

    protected internal virtual void OnActivated() { }

    protected internal virtual void OnDeactivated() { }

    /// <summary>Once, before the first frame.</summary>
    protected internal virtual void OnStarted() { }

    protected internal virtual void OnDestroyed() { }

    public T? Get<T>() where T : class => SceneObject.Get<T>();

    /// <summary>Ends this component alone, at the end of this frame.</summary>
    public void Destroy() => Lifecycle.Destroy(this);

    /// <summary>Calls back after some seconds, also while the object is inactive; 0 means the next frame.</summary>
    public void Delay(Action call, float seconds) => App.Timers.Add(this, call, seconds, 0);

    /// <summary>Calls back again and again; several runs of one call stack.</summary>
    public void Repeat(Action call, float firstAfter, float interval) => App.Timers.Add(this, call, firstAfter, interval);

    /// <summary>Drops all waiting runs of a call.</summary>
    public void CancelDelay(Action call) => Timers?.RemoveAll(timer => timer.Drop(call));

    public void CancelDelays() => Timers?.RemoveAll(timer => timer.Drop(timer.Call));

    public bool IsDelayed(Action call) => Timers?.Exists(timer => timer.Call == call) == true;

    public override string ToString() => $"{GetType().Name} of {SceneObject}";
}

/// <summary>Called in every frame while the component is active.</summary>
public interface IFrameHook
{
    void OnFrame();
}

/// <summary>Called in every frame after all frames and tweens, when everything has moved.</summary>
public interface ILateFrameHook
{
    void OnLateFrame();
}

/// <summary>Called 50 times a second, however fast frames come.</summary>
public interface IFixedHook
{
    void OnFixedStep();
}

/// <summary>Called in every frame for touches of the game's world, after the user interface had its turn.</summary>
public interface ITouchHook
{
    void OnTouches();
}

/// <summary>Called when the camera begins or ends to see the object.</summary>
public interface IVisibilityHook
{
    void OnVisible();

    void OnInvisible();
}

/// <summary>Called when the window is minimised or the machine sleeps, and when it is back.</summary>
public interface IAppPauseHook
{
    void OnAppPause(bool paused);
}

public interface IAppFocusHook
{
    void OnAppFocus(bool focused);
}

public interface IAppQuitHook
{
    void OnAppQuit();
}
