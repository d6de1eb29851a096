using System.Numerics;

namespace Pellorin.Engine;

public sealed class WorldTests : TestApp, IDisposable
{
    readonly TestArt art = new();
    readonly BitmapGraphics screen = new();

    public WorldTests()
    {
        App.Start(new Platform { Clock = Clock, Graphics = screen });
        App.Scenes.Register("city", () => [new("camera") { new WorldCamera { OrthographicSize = 1.40625f } }]);
        App.Scenes.Load("city");
        App.Frame();
    }

    public void Dispose()
    {
        art.Dispose();
        screen.Dispose();
    }

    SpriteRenderer Add(string color, SortingLayer layer = SortingLayer.Map, int order = 0, Vector3 at = default)
    {
        var sprite = PictureFile.Read(art.Svg("square", 40, 40, $"<rect width='40' height='40' fill='{color}'/>"));
        var renderer = new SpriteRenderer { Sprite = sprite, Layer = layer, Order = order };
        Scene.Add(new SceneObject(color) { renderer, new Watcher() });
        renderer.Transform.Position = at;
        return renderer;
    }

    string ColorAt(int x, int y)
    {
        App.Frame();
        screen.Clear(Color.Black);
        App.Draw();
        return screen.ColorAt(x, y);
    }

    [Fact]
    public void Layer_goes_before_order_and_order_before_age()
    {
        Add("#ff0000", SortingLayer.MapUI, -5);
        Add("#00ff00", SortingLayer.Displaced, 100);
        var third = Add("#0000ff", SortingLayer.Map, -1);
        Add("#ffff00", SortingLayer.Map, -2);
        Add("#ff00ff", SortingLayer.Map, -2);

        foreach (var top in new[] { "#ff0000", "#00ff00", "#0000ff", "#ff00ff", "#ffff00" })
        {
            Assert.Equal(top, ColorAt(640, 360));
            Scene.Roots.Single(root => root.Name == top).Active = false;
        }
        Assert.Equal("#000000", ColorAt(640, 360));
        Assert.False(third.IsVisible);
    }

    [Fact]
    public void A_picture_stands_where_the_camera_sees_its_object()
    {
        Add("#ff0000", at: new(1, 0, 0));
        Assert.Equal("#ff0000", ColorAt(640 + 181, 360 - 128));
        WorldCamera.Main!.OrthographicSize *= 2;
        Assert.Equal("#ff0000", ColorAt(640 + 90, 360 - 64));
        WorldCamera.Main!.Transform.Position = new(1, 0, 0);
        Assert.Equal("#ff0000", ColorAt(640, 360));
    }

    [Fact]
    public void Objects_hear_when_the_camera_begins_and_ends_to_see_them()
    {
        var square = Add("#ff0000");
        var watcher = square.Get<Watcher>()!;
        App.Frame();
        Assert.True(square.IsVisible);
        square.Transform.Position = new(100, 0, 0);
        App.Frame();
        App.Frame();
        square.Transform.Position = default;
        App.Frame();
        square.IsShown = false;
        App.Frame();
        square.IsShown = true;
        App.Frame();
        square.SceneObject.Active = false;
        Assert.Equal("seen gone seen gone seen gone ", watcher.Heard);
    }

    sealed class Watcher : Component, IVisibilityHook
    {
        public string Heard { get; private set; } = "";

        public void OnVisible() => Heard += "seen ";

        public void OnInvisible() => Heard += "gone ";
    }
}
