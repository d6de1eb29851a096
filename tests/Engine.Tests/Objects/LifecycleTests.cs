/*
 * Pins down when the hooks of components run and in which order, from adding an object to a scene
 * until its destruction. The tests put Witness components on objects, and all witnesses of a test
 * write to the shared list story. A test then changes the objects or runs App.Frame, and Expect
 * compares the story with the hooks that should have run. Further tests cover errors in hooks, the
 * lookup through Single and the placement of an object that changes its parent.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class LifecycleTests : TestApp
{
    readonly List<string> story = [];

    /// <summary>
    /// The initializer of On adds an entry to the dictionary that the witness has already created.
    /// The action runs inside the chosen hook, right after the witness has recorded it.
    /// </summary>
    Witness Witness(string name, string hook = "", Action? action = null) =>
        new(name, story) { On = { [hook] = action ?? (() => { }) } };

    /// <summary>
    /// Compares the order too, and then empties the story, so that the next call sees only what has
    /// happened since. Without arguments it demands that no hook has run.
    /// </summary>
    void Expect(params string[] expected)
    {
        Assert.Equal(expected, story);
        story.Clear();
    }

    [Fact]
    public void A_tree_is_complete_before_its_first_hook_and_hooks_run_in_order()
    {
        // The root's creation hook looks for the last witness in the scenes. It can find the
        // child's only if the whole tree is in place before the first hook runs.
        Witness? seen = null;
        var child = new SceneObject("child") { Witness("child") };
        var root = new SceneObject("root")
        {
            Witness("root", "created", () => seen = App.Scenes.FindAll<Witness>().Last()),
            child,
        };
        Expect();

        Scene.Add(root);
        Assert.Same(child.Get<Witness>(), seen);
        Expect("root created", "child created", "root activated", "child activated");

        // Each phase passes through the whole tree before the next one begins: both objects start
        // before either gets its first frame.
        App.Frame();
        Expect("root started", "child started", "root frame", "child frame", "root late frame", "child late frame");
    }

    [Fact]
    public void The_creation_hook_runs_once_at_the_first_activation()
    {
        var o = new SceneObject("o") { Witness("o") };
        o.Active = false;
        Scene.Add(o);
        App.Frame();
        Expect();

        // Switching on, off and on again repeats the activation hooks but not the creation hook.
        // The start hook waits for the next frame, so it runs once in spite of two activations.
        o.Active = true;
        o.Active = false;
        o.Active = true;
        Expect("o created", "o activated", "o deactivated", "o activated");
        App.Frame();
        Expect("o started", "o frame", "o late frame");
    }

    [Fact]
    public void Activation_hooks_run_only_if_the_state_in_the_hierarchy_changes()
    {
        var child = new SceneObject("child") { Witness("child") };
        var off = new SceneObject("off") { Active = false };
        var on = new SceneObject("on") { child };
        Scene.Add(on, off);
        story.Clear();

        // Without a parent the child is still active, so its state does not change and no hook
        // runs.
        child.SetParent(null);
        Expect();
        child.SetParent(off);
        Expect("child deactivated");
        // The child is already inactive through its parent, and stays inactive through its own
        // flag when the parent is switched on. Neither step changes the result.
        child.Active = false;
        off.Active = true;
        Expect();
        child.Active = true;
        // Disabling the component runs the same hook as deactivating its object.
        child.Get<Witness>()!.Enabled = false;
        Expect("child activated", "child deactivated");
    }

    [Theory]
    [InlineData("created", "new created,new activated,new started,new frame,new late frame")]
    [InlineData("started", "new created,new activated,new started,new frame,new late frame")]
    [InlineData("frame", "new created,new activated|new started,new frame,new late frame")]
    [InlineData("late frame", "new created,new activated|new started,new frame,new late frame")]
    public void An_object_created_in_a_hook_starts_before_its_first_frame(string hook, string expected)
    {
        // The witness reports its frame hooks only the first time, so the maker creates just one
        // new object although two frames run.
        Scene.Add(new SceneObject("maker") { Witness("maker", hook, () => Scene.Add(new SceneObject("new") { Witness("new") })) });
        App.Frame();
        // Marks the end of the first frame. Objects made in the creation or start hook must finish
        // their first frame before the mark; those made in a frame hook start after it.
        story.Add("|");
        App.Frame();
        var told = string.Join(",", story.Where(line => line.StartsWith("new") || line == "|")).Replace(",|,", "|").TrimEnd('|', ',');
        Assert.Equal(expected, told);
    }

    [Fact]
    public void Destroyed_objects_can_be_found_until_the_last_destroy_hook_has_run()
    {
        var found = 0;
        // Each of the two destroy hooks must still find both witnesses, which makes 2 + 2 = 4.
        void Count() => found += App.Scenes.FindAll<Witness>().Count();

        var first = new SceneObject("first") { Witness("first", "destroyed", Count) };
        var second = new SceneObject("second") { Witness("second", "destroyed", Count) };
        Scene.Add(first, second);
        App.Frame();
        story.Clear();

        first.Destroy();
        second.Destroy();
        // Destroy only requests the destruction. Until the next frame carries it out, Alive still
        // returns the object.
        Assert.NotNull(first.Alive());
        App.Frame();

        Expect("first deactivated", "first destroyed", "second deactivated", "second destroyed");
        Assert.Equal(4, found);
        Assert.Null(first.Alive());
        Assert.Null(first.Get<Witness>().Alive());
        Assert.Empty(App.Scenes.FindAll<Witness>());
    }

    [Fact]
    public void A_destroyed_object_runs_no_hooks_delayed_calls_or_tweens()
    {
        var o = new SceneObject("o") { Witness("o") };
        Scene.Add(o);
        var calls = 0;
        o.Get<Witness>()!.Delay(() => calls++, 0.1f);
        App.Tweens.Value(o, 0, 1, _ => calls++, delay: 0.1f);
        o.Destroy();
        // The clock stands still in this frame, so the object is gone before the call and the
        // tween, both due after 0.1 seconds, could run.
        App.Frame();
        story.Clear();

        // None of these calls may wake a destroyed object or run its hooks a second time.
        o.Active = false;
        o.Active = true;
        o.SetParent(new SceneObject("other"));
        o.Destroy();
        Pass(1);
        Assert.Equal(0, calls);
        Expect();
    }

    [Fact]
    public void An_error_in_a_hook_is_logged_and_does_not_affect_other_objects()
    {
        // Seven objects fail, each in a different hook. A witness notes a frame hook before its
        // action throws, so that hook fails only once and the log gets exactly seven entries.
        foreach (var hook in (string[])["created", "activated", "started", "frame", "late frame", "deactivated", "destroyed"])
            Scene.Add(new SceneObject("bad " + hook) { Witness("bad", hook, () => throw new InvalidOperationException(hook)) });
        Scene.Add(new SceneObject("good") { Witness("good") });
        App.Frame();
        foreach (var root in Scene.Roots)
            root.Destroy();
        App.Frame();

        // The good object was added last, so it gets its seven hooks only if the errors of the
        // others do not end the frame.
        Assert.Equal(7, story.Count(line => line.StartsWith("good")));
        Assert.Equal(7, Logged.Count);
        Assert.All(Logged, entry => Assert.Contains("Witness of bad", entry.Text));
    }

    [Fact]
    public void A_manager_is_found_again_after_it_was_replaced()
    {
        Assert.Null(Single<Witness>.Instance);
        var first = new SceneObject("first") { Witness("first") };
        Scene.Add(first);
        Assert.Same(first.Get<Witness>(), Single<Witness>.Instance);

        // The instance stays available until the frame that completes the destruction.
        first.Destroy();
        Assert.Same(first.Get<Witness>(), Single<Witness>.Instance);
        App.Frame();
        Assert.Null(Single<Witness>.Instance);

        var second = new SceneObject("second");
        Scene.Add(second);
        // This lookup finds nothing, and its result must not be remembered: the witness added
        // next, to an object already in the scene, has to be found.
        Assert.Null(Single<Witness>.Instance);
        second.Add(Witness("second"));
        Assert.Same(second.Get<Witness>(), Single<Witness>.Instance);
    }

    [Fact]
    public void Moving_to_another_parent_keeps_the_local_or_the_world_position()
    {
        var child = new SceneObject("child") { Transform = { LocalPosition = new(1, 2, 0) } };
        var parent = new SceneObject("parent") { Transform = { LocalPosition = new(10, 0, 0), LocalScale = new(2), LocalRotation = 90 } };
        Scene.Add(child, parent);

        child.SetParent(parent);
        Assert.Equal(new Vector3(1, 2, 0), child.Transform.LocalPosition);
        // The parent scales (1, 2) to (2, 4), turns it by 90 degrees to (-4, 2) and shifts it by
        // 10, which gives (6, 2).
        AssertNear(new(6, 2, 0), child.Transform.Position);

        child.SetParent(null, keepWorldPlacement: true);
        AssertNear(new(6, 2, 0), child.Transform.LocalPosition);
        Assert.Equal(90, child.Transform.LocalRotation, 3);

        // This restores the local position (1, 2, 0). When the parent then moves to (0, 0, 5), the
        // child is at (-4, 2, 5).
        child.SetParent(parent, keepWorldPlacement: true);
        parent.Transform.LocalPosition = new(0, 0, 5);
        AssertNear(new(-4, 2, 5), child.Transform.Position);
    }

    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"{actual} instead of {expected}");
}
