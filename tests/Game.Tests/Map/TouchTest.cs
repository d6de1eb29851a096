using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Map;

/// <summary>Base class for tests with simulated fingers and a mouse wheel in a running city. The window has 1280 x 720 pixels.</summary>
public abstract class TouchTest : MapTest
{
    protected TouchTest()
    {
        var rules = NewRules();
        rules.Instance("player").Set("minimumZoomSize", 1).Set("maximumZoomSize", 4).Set("additionalZoomSize", 0.5);
        rules.Instance("map").Set("boundariesMultiplier", 2).Set("boundaryTopLeftX", -11).Set("boundaryTopLeftY", 11)
            .Set("boundaryBottomRightX", 11).Set("boundaryBottomRightY", -11);
        rules.Instance("platform").Set("tileX", 8).Set("tileY", 8);
        ScriptEngine.instance!.SetScript(rules);
        AppController.instance!.CancelDelays(); // Otherwise the controller would start a session of its own.
        AppController.instance.ChangeState(AppController.LoadingStates.loaderKilled);
        FullScreenStoryContainer.Init();
        App.Scenes.Open.Last().Add(new SceneObject("Input") { new TrainingManager(), Input });
        Pass();
    }

    protected TouchTracker Fingers { get; } = new();
    protected InputManager Input { get; } = new();

    protected void Pass(int frames = 1, double seconds = 1 / 60.0)
    {
        for (; frames > 0; frames--)
        {
            Fingers.Fill(App.Input.Touches);
            Clock.Advance(TimeSpan.FromSeconds(seconds));
            App.Frame();
        }
    }

    /// <summary>Presses a finger at the first position and moves it to the next position in each frame. The finger stays pressed.</summary>
    protected void PressAndMove(params ReadOnlySpan<Vector2> way)
    {
        Fingers.Press(0, way[0]);
        foreach (var point in way)
        {
            Fingers.Move(0, point);
            Pass();
        }
    }

    protected void Release(int finger = 0)
    {
        Fingers.Release(finger);
        Pass();
    }

    protected void TurnWheel(float steps, Vector2 at)
    {
        (App.Input.Wheel, App.Input.Pointer) = (steps, at);
        Pass();
    }
}
