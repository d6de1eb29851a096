namespace Pellorin.EndToEnd;

// This part simulates the player's mouse or finger. It clicks buttons and touches the city at the positions where the player sees them.
public abstract partial class GameplayTest
{
    readonly TouchTracker fingers = new();

    protected static (int Width, int Height) WindowSize
    {
        get => App.Platform.Graphics.ScreenSize;
        set => ((NoGraphics)App.Platform.Graphics).ScreenSize = value;
    }

    protected static TScreen Screen<TScreen>() where TScreen : BaseScreen => Assert.IsType<TScreen>(Navigator.instance!.Peek());

    /// <summary>
    /// The text key of the latest alert, the short message that explains for example why an action failed. Null before the first alert.
    /// </summary>
    protected static string? Alert => App.Scenes.Find<LogManager>()?.SceneObject.GetInChildren<TextLocalization>()?.localizationKey;

    /// <summary>
    /// Clicks the button that shows a text or an image. If there are several, clicks the last one, which is drawn on top.
    /// </summary>
    /// <param name="name">The key of the text or the name of the image.</param>
    protected void Click(string name)
    {
        IEnumerable<Component> shown =
        [
            .. App.Scenes.FindAll<TextLocalization>().Where(text => text.localizationKey == name),
            .. App.Scenes.FindAll<Picture>().Where(picture => picture.Sprite?.Name == name),
        ];
        Click(shown.Select(part => part.SceneObject.GetInParents<IPointerClick>() as Component)
            .LastOrDefault(button => button != null)?.SceneObject
            ?? throw new InvalidOperationException($"There is nothing to click with \"{name}\"."));
    }

    protected void Click(SceneObject thing)
    {
        Touch(thing.Box.WorldRectangle.Middle);
        Pass(0.7);
    }

    /// <summary>Closes all popups and pages, so that the player sees the city.</summary>
    protected void CloseAll()
    {
        PopupManager.instance!.RemoveAll();
        Navigator.instance!.PopAll(quick: true);
        Pass(1);
    }

    protected void PressBack() => Type("", Key.Back);

    protected void Type(string text, params Key[] keys)
    {
        App.Input.Typed = text;
        App.Input.KeysDown.AddRange(keys);
        Frame();
        Pass(0.7);
    }

    /// <summary>Taps the map element at its position on the screen.</summary>
    protected void TapAt(MapElement thing)
    {
        var place = OnScreen(thing.Transform.Position);
        Assert.False(App.Ui.IsOver(place), $"A popup or a button covers the {thing.type}.");
        Touch(place);
        Pass(0.7);
    }

    /// <summary>Presses the map element for one second, which lifts the element so that the player can move it.</summary>
    protected void Hold(MapElement thing) => Touch(OnScreen(thing.Transform.Position), frames: 60);

    /// <summary>Drags a map element over the city and releases it.</summary>
    /// <param name="grip">The offset from the middle of the element to the point where the pointer touches it.</param>
    /// <param name="holdFrames">The number of frames before the pointer moves. A long press lifts the element.</param>
    protected void Drag(MapElement thing, Vector3 way, Vector3 grip = default, int holdFrames = 0)
    {
        var from = thing.Transform.Position + grip;
        var steps = Enumerable.Range(0, 21).Select(step => OnScreen(from + way * (step / 20f)));
        Touch([.. Enumerable.Repeat(OnScreen(from), holdFrames), .. steps]);
        Pass(0.3);
    }

    protected void Touch(Vector2 point, int frames = 3) => Touch([.. Enumerable.Repeat(point, frames)]);

    /// <param name="inFrame">The number of points that the pointer passes in one frame. A large number simulates a very long frame.</param>
    protected void Touch(Vector2[] way, int inFrame = 1)
    {
        fingers.Press(0, way[0]);
        foreach (var part in way.Chunk(inFrame))
        {
            foreach (var point in part)
                fingers.Move(0, point);
            Frame();
        }
        fingers.Release(0);
        Frame();
        Frame();
    }

    protected void Frame()
    {
        Clock.Advance(TimeSpan.FromSeconds(1 / 60.0));
        TestClock.Settle(() =>
        {
            fingers.Fill(App.Input.Touches);
            if (App.Input.Touches is [var touch, ..])
                App.Input.Pointer = touch.Position; // The mouse pointer stays where the button was released.
        });
    }

    protected static Vector2 OnScreen(Vector3 place) => WorldCamera.Main!.View.ToScreen(place);
}
