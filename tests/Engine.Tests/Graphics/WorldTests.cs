/*
 * These tests run a scene with a camera through the App and check what appears in the window, what
 * becomes visible, and what a ray hits. The constructor starts the App with a bitmap as its screen
 * and loads a scene that contains only the camera. Add places a colored square in the scene
 * together with a Watcher, which writes down the visibility events. ColorAt runs a frame before it
 * draws, so changes to objects have taken effect when it reads the pixel. Pass lets time go by
 * where particles or animations need it.
 */
using System.Numerics;

namespace Pellorin.Engine;

public sealed class WorldTests : TestApp
{
    readonly TestArt art = new();
    readonly BitmapGraphics screen = new();

    public WorldTests()
    {
        App.Start(new Platform { Clock = Clock, Graphics = screen });
        // The size is half the visible height, so one unit covers 720 / (2 * 1.40625) = 256
        // pixels. The positions expected in the tests depend on this number.
        App.Scenes.Register("city", () => [new("camera") { new WorldCamera { OrthographicSize = 1.40625f } }]);
        App.Scenes.Load("city");
        App.Frame();
    }

    public override void Dispose()
    {
        art.Dispose();
        screen.Dispose();
        base.Dispose();
    }

    SpriteRenderer Add(string color, SortingLayer layer = SortingLayer.Map, int order = 0, Vector3 at = default)
    {
        // The file is overwritten by each call, so the sprite is read right away. The object is
        // named after its color, which allows a test to find it by the color it sees.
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
    public void Sprites_are_sorted_by_layer_then_by_order_then_by_age()
    {
        Add("#ff0000", SortingLayer.MapUI, -5);
        Add("#00ff00", SortingLayer.Displaced, 100);
        var third = Add("#0000ff", SortingLayer.Map, -1);
        Add("#ffff00", SortingLayer.Map, -2);
        Add("#ff00ff", SortingLayer.Map, -2);

        // Each pass checks the topmost square and hides it to uncover the next. The layer
        // outweighs the order, so -5 on MapUI is above 100 on Displaced. Of the two squares with
        // order -2, the one added later is on top.
        foreach (var top in new[] { "#ff0000", "#00ff00", "#0000ff", "#ff00ff", "#ffff00" })
        {
            Assert.Equal(top, ColorAt(640, 360));
            Scene.Roots.Single(root => root.Name == top).Active = false;
        }
        Assert.Equal("#000000", ColorAt(640, 360));
        Assert.False(third.IsVisible);
    }

    [Fact]
    public void A_sprite_is_drawn_where_the_camera_sees_its_object()
    {
        Add("#ff0000", at: new(1, 0, 0));
        // The camera looks down diagonally, so one unit along X appears 256 / √2 = 181 pixels to
        // the right and 128 pixels down. Doubling the visible height halves both distances, and a
        // camera moved to the object shows it in the center.
        Assert.Equal("#ff0000", ColorAt(640 + 181, 360 - 128));
        WorldCamera.Main!.OrthographicSize *= 2;
        Assert.Equal("#ff0000", ColorAt(640 + 90, 360 - 64));
        WorldCamera.Main!.Transform.Position = new(1, 0, 0);
        Assert.Equal("#ff0000", ColorAt(640, 360));
    }

    [Fact]
    public void Objects_are_notified_when_they_become_visible_or_invisible()
    {
        var square = Add("#ff0000");
        var watcher = square.Get<Watcher>()!;
        App.Frame();
        Assert.True(square.IsVisible);
        square.Transform.Position = new(100, 0, 0);
        // The second frame changes nothing and must not report "gone" again. At the end no frame
        // follows, so deactivating the object has to notify it immediately.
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

    [Fact]
    public void Rising_particles_are_drawn_although_their_source_is_below_the_window()
    {
        var smoke = new ParticleRenderer
        {
            Particles = new() { Burst = 1, Lifetime = 3, Speed = 20, Spread = 0, Gravity = -200, Size = 40, Colors = [Color.White] },
        };
        Scene.Add(new SceneObject("smoke") { smoke });
        smoke.Transform.Position = new(2, 0, -2);
        // Makes sure that the source itself is far outside the window, so that visibility can only
        // come from the particle.
        Assert.True(WorldCamera.Main!.View.ToScreen(smoke.Transform.Position).Y < -100);
        Pass(2.5);
        Assert.True(smoke.IsVisible);
    }

    [Fact]
    public void A_raycast_hits_the_nearest_collider()
    {
        var ground = new SceneObject("ground") { new BoxCollider { Size = new(40, 0.01f, 30) } };
        var house = new SceneObject("house") { new BoxCollider { Center = new(0, 0.5f, 0) } };
        var walker = new SceneObject("walker") { new CapsuleCollider { Radius = 0.1f, Height = 0.6f, Center = new(0, 0.3f, 0) } };
        house.Transform.Position = new(1, 0, 0);
        walker.Transform.Position = new(0, 0, -1);
        Scene.Add(walker, ground, house);

        (string Name, Vector3 Point)[] touches =
        [
            ("ground", new(-1, 0.005f, 0)), ("house", new(1, 1, 0)), ("house", new(1.5f, 0.5f, 0)), ("walker", new(0.1f, 0.3f, -1)),
            ("ground", new(-0.5f, 0.005f, -1)),
        ];
        foreach (var (name, point) in touches)
        {
            var view = WorldCamera.Main!.View;
            // The point is projected onto the screen and a ray is sent back through the same
            // pixel, as a click would do. It must hit the named object before anything behind it.
            var hit = App.World.Cast(view.RayAt(view.ToScreen(point)));
            Assert.Equal(name, hit?.SceneObject.Name);
            // Only the name is checked for the walker, because the ray may meet the round capsule
            // at a different point than the listed one.
            Assert.True(name == "walker" || Vector3.Distance(point, hit!.Value.Point) < 0.01f, $"{point} is not {hit}");
        }
        ground.Active = false;
        Assert.Null(App.World.Cast(WorldCamera.Main!.View.RayAt(new(10, 10))));
    }

    [Fact]
    public void A_skeleton_fits_into_its_box_and_is_animated()
    {
        var data = SkeletonData.Read(art.File("thing.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="-50 -80 100 100">
                <g id="back"><rect x="-50" y="-80" width="100" height="100" fill="#00f"/></g>
                <g id="dot"><rect x="-50" y="-80" width="20" height="20" fill="#f00"/></g>
            </svg>
            """), new("motions", "go 1\ndot move step 0:0 0.5:80,-80"));
        var graphic = new SkeletonGraphic { Data = data };
        graphic.State!.Set(0, "go", loop: true).MixDuration = 0;
        Scene.Add(new SceneObject("canvas", Box.Fill()) { new Canvas(), new SceneObject("thing", new Box(300, 200)) { graphic } });

        // The square drawing is fitted into 300 x 200 at twice its size and covers x from 540 to
        // 740 and y from 260 to 460. The three points are in its upper left corner, in its lower
        // right corner, and just outside its left edge.
        Assert.Equal(["#ff0000", "#0000ff", "#000000"], [ColorAt(545, 455), ColorAt(735, 265), ColorAt(535, 360)]);
        // After 0.5 seconds the dot jumps by 80 units, which are 160 pixels, to the right and
        // down. Mirroring then moves it to the lower left corner.
        Pass(0.6);
        Assert.Equal("#ff0000", ColorAt(735, 265));
        graphic.Skeleton!.ScaleX = -1;
        Assert.Equal("#ff0000", ColorAt(545, 265));
    }

    [Fact]
    public void Everything_drawn_so_far_can_be_blurred()
    {
        Add("#ffffff").Transform.LocalScale = new(10);
        // The color is not needed. The call draws the frame that is blurred afterwards, without
        // clearing the screen in between.
        ColorAt(0, 0);
        App.Painter.Begin();
        App.Painter.Blur(1);
        App.Painter.End();
        // Reads the red part of the color, which is enough for shades of gray.
        int Brightness(int x) => Convert.ToInt32(screen.ColorAt(x, 360)[1..3], 16);
        // The white square is 400 pixels wide, so its edge is 200 pixels from the center. The
        // middle must stay white, the edge must become gray, and a point far outside must stay
        // black.
        Assert.InRange(Brightness(640), 250, 255);
        Assert.InRange(Brightness(640 + 200), 60, 200);
        Assert.InRange(Brightness(100), 0, 2);
    }

    sealed class Watcher : Component, IVisibilityHook
    {
        /// <summary>
        /// The words are added in the order of the events, so missing, repeated and misplaced
        /// notifications all show up in one comparison.
        /// </summary>
        public string Heard { get; private set; } = "";

        public void OnVisible() => Heard += "seen ";

        public void OnInvisible() => Heard += "gone ";
    }
}
