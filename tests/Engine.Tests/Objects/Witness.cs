namespace Pellorin.Engine;

/// <summary>A component that records which of its hooks have run, and calls an action of the test in a chosen hook.</summary>
sealed class Witness(string name, List<string> story) : Component, IFrameHook, ILateFrameHook
{
    readonly HashSet<string> told = [];

    public Dictionary<string, Action> On { get; } = [];

    protected override Task OnCreated()
    {
        Tell("created");
        return Task.CompletedTask;
    }

    protected override void OnActivated() => Tell("activated");

    protected override void OnDeactivated() => Tell("deactivated");

    protected override void OnStarted() => Tell("started");

    protected override void OnDestroyed() => Tell("destroyed");

    public void OnFrame() => TellOnce("frame");

    public void OnLateFrame() => TellOnce("late frame");

    void TellOnce(string what)
    {
        if (told.Add(what))
            Tell(what);
    }

    void Tell(string what)
    {
        story.Add($"{name} {what}");
        if (On.TryGetValue(what, out var action))
            action();
    }
}
