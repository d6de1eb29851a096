/*
 * Checks how scenes are registered, loaded, added, unloaded and replaced, and which objects
 * survive this. A test registers a function that builds the root objects of a scene, requests the
 * scene and runs frames, because a load is carried out in a frame and not in the call. The
 * witnesses record in story what happens to their objects. The base class has already opened an
 * empty scene named test.
 */
namespace Pellorin.Engine;

public class ScenesTests : TestApp
{
    readonly List<string> story = [];

    [Fact]
    public void Loading_a_scene_replaces_all_scenes_except_objects_to_be_kept()
    {
        // The object loads the next scene in its creation hook, and asks to be kept only when it starts. Both must work.
        App.Scenes.Register("first", () =>
        [
            new SceneObject("kept")
            {
                new Witness("kept", story)
                {
                    On =
                    {
                        ["created"] = () => App.Scenes.Load("second"),
                        ["started"] = () => App.Scenes.Keep(App.Scenes.FindByName("kept")!),
                    },
                },
            },
            new SceneObject("left") { new Witness("left", story) },
        ]);
        App.Scenes.Register("second", () => [new SceneObject("new") { new Witness("new", story) }]);

        App.Scenes.Load("first");
        App.Frame();
        App.Frame();

        // The kept object comes first because the scene for kept objects is the first of the open
        // scenes.
        Assert.Equal(["kept", "new"], App.Scenes.FindAll<Witness>().Select(w => w.SceneObject.Name));
        Assert.Contains("left destroyed", story);
        // Keeping an object moves it to another scene without switching it off in between.
        Assert.DoesNotContain("kept deactivated", story);
    }

    [Fact]
    public void A_new_tree_can_be_kept_completely_or_in_part()
    {
        var part = new SceneObject("part") { new Witness("part", story) };
        var tree = new SceneObject("tree") { part, new SceneObject("rest") { new Witness("rest", story) } };
        // The tree is in no scene yet. Keeping a part of it takes the part out of its parent and
        // runs its first hooks at once.
        App.Scenes.Keep(part);
        Assert.Equal(["part created", "part activated"], story);
        Assert.Null(part.Parent);

        App.Scenes.Keep(tree);
        App.Scenes.Load("test");
        App.Frame();
        // Both survive the load: the part on its own, and the rest as a child of the kept tree.
        Assert.Equal(["part", "rest"], App.Scenes.FindAll<Witness>().Select(w => w.SceneObject.Name));
    }

    [Fact]
    public void A_scene_that_cannot_be_created_is_logged_and_stays_empty()
    {
        App.Scenes.Register("bad", () => throw new InvalidOperationException("no map"));
        var load = App.Scenes.Load("bad");
        App.Frame();
        // A failed load also counts as done, so code that waits for it does not wait forever.
        Assert.True(load.IsDone);
        Assert.Contains("no map (in building the scene bad)", Assert.Single(Logged).Text);
    }

    [Fact]
    public void An_additional_scene_is_loaded_later_unless_all_scenes_are_replaced_first()
    {
        App.Scenes.Register("main", () => [new SceneObject("main")]);
        var load = App.Scenes.LoadAdditional("main");
        Assert.False(load.IsDone);
        App.Frame();
        Assert.True(load.IsDone);
        Assert.Equal(["kept", "test", "main"], App.Scenes.Open.Select(scene => scene.Name));

        // Unloading takes effect within the call; no frame is needed before the object is gone.
        App.Scenes.Unload("main");
        Assert.Null(App.Scenes.FindByName("main"));

        // The pending load is dropped when Load replaces all scenes, and its IsDone stays false
        // even after the frame.
        load = App.Scenes.LoadAdditional("main");
        App.Scenes.Load("test");
        App.Frame();
        Assert.False(load.IsDone);
        Assert.Null(App.Scenes.FindByName("main"));
    }

    /// <summary>A delayed call would find half of its scene destroyed.</summary>
    [Fact]
    public void Delayed_calls_of_a_scene_do_not_run_once_it_is_being_replaced()
    {
        var ending = new SceneObject("ending") { new Witness("ending", story) { On = { ["destroyed"] = () => App.Scenes.Load("test") } } };
        var left = new Witness("left", story);
        // The action needs the witness itself, so it is set after construction. Delay 0 makes the
        // call due in the next frame, the one in which the scene is replaced.
        left.On["frame"] = () => left.Delay(() => story.Add("left is late"), 0);
        App.Scenes.Open.Last().Add(ending);
        App.Scenes.Open.Last().Add(new SceneObject("left") { left });
        // The destroy hook runs in the first frame and requests the new scene there, so that this
        // request and the delayed call are pending together.
        ending.Destroy();
        App.Frame();
        App.Frame();
        Assert.Contains("left destroyed", story);
        Assert.DoesNotContain("left is late", story);
    }
}
