/*
 * Checks that MonoSingleton creates its object on first access, keeps it through a scene change
 * and adopts one that a scene already contains.
 */
namespace Pellorin.PlatformServices;

public sealed class MonoSingletonTests : GameTest
{
    sealed class Reporter : MonoSingleton<Reporter>;

    [Fact]
    public void A_missing_singleton_is_created_and_survives_scene_changes_until_it_is_destroyed()
    {
        var reporter = Reporter.Instance!;
        App.Scenes.Load("test");
        App.Frame();
        App.Frame();
        Assert.Same(reporter, Reporter.Instance);
        Assert.Equal("Reporter", Assert.Single(App.Scenes.FindAll<Reporter>()).SceneObject.Name);

        reporter.SceneObject.Destroy();
        App.Frame();
        // After its destruction the singleton reads as null, and asking for it must not create a
        // replacement.
        Assert.Null(Reporter.Instance);
        Assert.Empty(App.Scenes.FindAll<Reporter>());
    }

    [Fact]
    public void A_singleton_that_a_scene_already_contains_is_used()
    {
        var placed = new Reporter();
        // The object must be in the scene before Instance is first read.
        App.Scenes.Open.Last().Add(new SceneObject("placed") { placed });
        Assert.Same(placed, Reporter.Instance);
        Assert.Single(App.Scenes.FindAll<Reporter>());
    }
}
