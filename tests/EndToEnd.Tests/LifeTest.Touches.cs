namespace Pellorin.EndToEnd;

// A player's mouse or finger: it clicks what it could see, and drags the city's things about.
public abstract partial class LifeTest
{
    readonly Fingers fingers = new();

    protected static (int Width, int Height) WindowSize
    {
        get => App.Platform.Graphics.ScreenSize;
        set => ((NoGraphics)App.Platform.Graphics).ScreenSize = value;
    }

    protected static TScreen Screen<TScreen>() where TScreen : BaseScreen => Assert.IsType<TScreen>(Navigator.instance!.Peek());

    /// <summary>What the game has said last, as its key.</summary>
    protected static string? Alert => App.Scenes.Find<LogManager>()?.SceneObject.GetInChildren<TextLocalization>()?.localizationKey;

    /// <summary>Clicks the button that has this text or picture on it, or in it.</summary>
    protected void Click(string name)
    {
        IEnumerable<Component> shown =
        [
            .. App.Scenes.FindAll<TextLocalization>().Where(text => text.localizationKey == name),
            .. App.Scenes.FindAll<Picture>().Where(picture => picture.Sprite is { } sprite && sprite == Kit.Sprite(name)),
        ];
        Click(shown.Select(part => part.SceneObject.GetInParents<IPointerClick>() as Component).LastOrDefault(button => button != null)?.SceneObject
            ?? throw new InvalidOperationException($"There is nothing to click with \"{name}\"."));
    }

    protected void Click(SceneObject thing)
    {
        Touch(thing.Box.WorldRectangle.Middle);
        Pass(0.7);
    }

    protected void PressBack() => Type("", Key.Back);

    protected void Type(string text, params Key[] keys)
    {
        App.Input.Typed = text;
        App.Input.KeysDown.AddRange(keys);
        Frame();
        Pass(0.7);
    }

    /// <summary>A tap on the city.</summary>
    protected void TapAt(MapElement thing)
    {
        Touch(OnScreen(thing.Transform.Position));
        Pass(0.7);
    }

    /// <summary>Presses what stands there until it is lifted.</summary>
    protected void Hold(MapElement thing) => Touch(OnScreen(thing.Transform.Position), frames: 60);

    /// <summary>Takes a thing and lets it go elsewhere.</summary>
    /// <param name="grip">Where it is taken, from its middle.</param>
    protected void Drag(MapElement thing, Vector3 way, Vector3 grip = default)
    {
        var from = thing.Transform.Position + grip;
        Touch([.. Enumerable.Range(0, 21).Select(step => OnScreen(from + way * (step / 20f)))]);
        Pass(0.3);
    }

    protected void Touch(Vector2 point, int frames = 3) => Touch([.. Enumerable.Repeat(point, frames)]);

    /// <param name="inFrame">So many of the places are passed in one frame.</param>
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
                App.Input.Pointer = touch.Position; // a mouse stays where it let go
        });
    }

    protected static Vector2 OnScreen(Vector3 place) => WorldCamera.Main!.View.ToScreen(place);
}
