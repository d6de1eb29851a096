/*
 * Drives CameraPan with simulated fingers, the mouse wheel and direct calls, and checks which part
 * of the ground the view shows. Open builds the camera rig and has to run before any input,
 * because View reads the main world camera. Pass takes a number of frames here, optionally with
 * the length of a frame in seconds. The fields pan and zoom hold what the camera has reached so
 * far, and myZoom the zoom it is heading for, so tests of gradual movement let frames pass before
 * they compare. Distances on the ground are multiplied by View.Scale to get pixels.
 */
namespace Pellorin.Map;

public sealed class CameraPanTests : TouchTest
{
    static readonly Vector2 Middle = new(640, 360);

    readonly CameraPan camera = new();

    static WorldView View => WorldCamera.Main!.View;

    /// <summary>
    /// The orthographic size is half the height of the view: 3 shows 6 units on 720 pixels, which
    /// is 120 pixels per unit. At level 50 the camera keeps the zoom of the scene, whereas at level
    /// 25 it first zooms in and would disturb the other tests.
    /// </summary>
    void Open(float sceneZoom = 3, int level = 50)
    {
        Player.level = level;
        App.Scenes.Open.Last().Add(new SceneObject("Rig")
        {
            camera,
            new SceneObject("Camera") { new WorldCamera { OrthographicSize = sceneZoom } },
        });
        Pass(2);
    }

    static void AssertNear(Vector3 expected, Vector3 actual, float tolerance = 0.005f) =>
        Assert.True(Vector3.Distance(expected, actual) < tolerance, $"{actual} instead of {expected}");

    [Fact]
    public void The_touched_ground_stays_under_the_finger_during_a_drag()
    {
        Open();
        // The ground point is taken before the press, because other ground lies under this screen
        // position once the camera has moved.
        var touched = View.ToGround(new(500, 300));
        PressAndMove(new(500, 300), new(540, 310), new(620, 400), new(600, 420));
        Pass(30);
        AssertNear(touched, View.ToGround(new(600, 420)));
    }

    /// <summary>A press becomes a drag only after some pixels. The camera must catch up with them gradually.</summary>
    [Fact]
    public void A_slow_drag_starts_without_a_jump()
    {
        Open();
        Fingers.Press(0, Middle);
        Pass();
        for (var i = 1; i <= 60; i++)
        {
            var before = camera.pan;
            Fingers.Move(0, Middle + new Vector2(i, 0));
            Pass();
            // The finger moves 1 pixel per frame, but the camera may move up to 9, since it also
            // makes up for the pixels before the drag was recognized.
            Assert.InRange(Vector3.Distance(before, camera.pan) * View.Scale, 0, 9);
        }
        Pass(30);
        Assert.Equal(60, camera.pan.Length() * View.Scale, 0.5f);
    }

    [Theory]
    [InlineData(100, 100)]
    [InlineData(-100, 0)]
    [InlineData(0, 100)]
    [InlineData(100, -100)]
    public void Some_land_stays_visible_wherever_the_camera_is_sent(int x, int z)
    {
        foreach (var square in Squares)
            City.AddPlatform(square);
        Open(sceneZoom: 1);
        camera.Moveto(new(x, 0, z), default);
        Pass(400);
        // These points sample the square from 0 to -4 on both axes in steps of 0.1. One of them
        // inside the window is enough.
        var land = from i in Enumerable.Range(0, 41) from j in Enumerable.Range(0, 41) select new Vector3(i, 0, j) * -0.1f;
        Assert.Contains(land.Select(point => View.ToScreen(point)), point => point is { X: > 0 and < 1280, Y: > 0 and < 720 });
    }

    [Fact]
    public void The_camera_can_move_farther_after_land_was_added()
    {
        City.AddPlatform(Squares[0]);
        Open(sceneZoom: 1);
        camera.Moveto(new(3, 0, -3), default);
        Pass(400);
        Assert.InRange(camera.pan.X, -2.1f, -0.9f);
        // The camera is already open when this land is added, so its limits must follow the city.
        // The same request that ended near -2.1 to -0.9 must now reach 3.
        City.AddPlatform(new(88, 44));
        camera.Moveto(new(3, 0, -3), default);
        Pass(400);
        AssertNear(new(3, 0, -3), camera.pan, 0.02f);
    }

    /// <summary>After its release, the view moves as far as the finger would in 8 frames at 60 frames per second.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void A_released_view_continues_to_move_equally_far_at_every_frame_rate(int framesPerSecond)
    {
        Open();
        var frame = 1.0 / framesPerSecond;
        Fingers.Press(0, Middle);
        var finger = Middle;
        // The finger covers 600 pixels per second at each rate, for example 20 pixels per frame at
        // 30 frames per second and 10 at 60.
        for (var time = 0.0; time < 0.4; time += frame)
        {
            Fingers.Move(0, finger -= new Vector2((float)(600 * frame), 0));
            Pass(1, frame);
        }
        var released = camera.pan;
        Fingers.Release(0);
        Pass(framesPerSecond, frame);
        // 600 pixels per second are 10 pixels per frame at 60 frames per second, so the view moves by about 80 pixels.
        Assert.InRange(Vector3.Distance(released, camera.pan) * View.Scale, 75, 82);
        Assert.False(camera.isMoving);
    }

    [Fact]
    public void Releasing_a_resting_finger_does_not_move_the_view()
    {
        Open();
        PressAndMove(new(600, 300), new(500, 300), new(400, 300));
        // The pause lets the camera catch up before its position is stored. It also means that the
        // earlier speed of the finger must be forgotten by the time of the release.
        Pass(20);
        var before = camera.pan;
        Release();
        Pass(60);
        AssertNear(before, camera.pan);
    }

    [Fact]
    public void The_view_springs_back_after_it_was_dragged_beyond_the_edge()
    {
        Open();
        // Each sweep goes from 1000 to 460, which is 540 pixels or 4.5 units at this zoom, so 20
        // sweeps push far beyond the edge. The last one is not released, so that the overshoot can
        // be measured while the finger is down.
        for (var i = 0; i < 20; i++)
        {
            PressAndMove([.. Enumerable.Range(0, 10).Select(step => new Vector2(1000 - step * 60, 300))]);
            if (i < 19)
                Release();
        }
        // The boundary of the map is at 11. Subtract twice the additional zoom of 0.5, and half the width of the view.
        var edge = 10 - 3 * 1280 / 720f;
        float Right() => Vector3.Dot(camera.pan, WorldView.Right);
        // The edge is 10 - 5.33 = 4.67, so the held view must be between 4.72 and 5.27: the drag
        // gives way, but is damped.
        Assert.InRange(Right(), edge + 0.05f, edge + 0.6f);
        Release();
        Pass(60);
        Assert.Equal(edge, Right(), 0.005);
    }

    [Fact]
    public void The_mouse_wheel_zooms_within_the_limits_and_keeps_the_middle_of_the_view()
    {
        Open();
        // The mouse is 160 pixels to the right of the middle, so a zoom towards the pointer would
        // change the pan.
        var mouse = new Vector2(800, 500);
        for (var i = 0; i < 5; i++)
            TurnWheel(1, mouse);
        Pass(90);
        Assert.InRange(camera.zoom, 1.5f, 2.6f);
        AssertNear(Vector3.Zero, camera.pan);

        for (var i = 0; i < 60; i++)
            TurnWheel(1, mouse);
        Pass(90);
        Assert.Equal(1, camera.zoom, 0.002);
        for (var i = 0; i < 60; i++)
            TurnWheel(-1, mouse);
        Pass(90);
        Assert.Equal(4.5, camera.zoom, 0.002);
    }

    [Fact]
    public void A_pinch_zooms_and_keeps_the_middle_of_the_view()
    {
        Open();
        var middle = new Vector2(400, 300);
        Fingers.Press(0, middle);
        Fingers.Press(1, middle);
        // The fingers start at the same point, with a distance of zero, and end 190 pixels apart.
        // Their middle is not that of the window, so a zoom around the fingers would shift the
        // pan.
        for (var way = 0; way < 100; way += 5)
        {
            Fingers.Move(0, middle - new Vector2(way, 0));
            Fingers.Move(1, middle + new Vector2(way, 0));
            Pass();
        }
        Release(1);
        Pass(60);
        Assert.InRange(camera.zoom, 1, 2);
        AssertNear(Vector3.Zero, camera.pan);
    }

    /// <summary>After a long frame, the fingers can be far apart at once.</summary>
    [Fact]
    public void A_sudden_wide_pinch_does_not_zoom_below_zero()
    {
        Open();
        Fingers.Press(0, Middle);
        Fingers.Press(1, Middle);
        // In the second step the distance jumps from 40 to 1200 pixels within one frame.
        foreach (var way in (int[])[20, 600, 600, 600])
        {
            Fingers.Move(0, Middle - new Vector2(way, 0));
            Fingers.Move(1, Middle + new Vector2(way, 0));
            Pass();
            Assert.True(camera.myZoom > 0);
        }
    }

    /// <summary>The camera then sees a larger area, which must stay within the boundary of the map.</summary>
    [Fact]
    public void Zooming_out_at_the_edge_moves_the_camera_inwards()
    {
        Open(sceneZoom: 1.5f);
        camera.Moveto(new(-100, 0, 100), default);
        Pass(400);
        Assert.Equal(10 - 1.5, Vector3.Dot(camera.pan, WorldView.GroundUp), 0.01);
        // Half the height of the view is subtracted from 10, so the limit falls from 8.5 to 5.5.
        // There is no second Moveto: the zoom alone must push the camera inwards.
        for (var i = 0; i < 60; i++)
            TurnWheel(-1, Middle);
        Pass(400);
        Assert.Equal(10 - 4.5, Vector3.Dot(camera.pan, WorldView.GroundUp), 0.01);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(200, -100)]
    public void Moveto_brings_a_point_of_the_ground_to_the_given_screen_position(int right, int up)
    {
        Open();
        var house = new Vector3(1, 0, 2);
        camera.Moveto(house, new(right, up));
        Pass(400);
        AssertNear(house, View.ToGround(Middle + new Vector2(right, up)));
        // This variant is checked without a frame in between, whereas Moveto gets 400 frames to
        // arrive.
        camera.MovetoImmediate(-house, new(right, up));
        AssertNear(-house, View.ToGround(Middle + new Vector2(right, up)));
    }

    [Fact]
    public void The_first_drag_only_stops_the_initial_zoom_in()
    {
        Open(sceneZoom: 5, level: 25);
        TurnWheel(1, Middle); // The mouse wheel does not stop the initial zoom.
        // The initial zoom heads for the point halfway between 1.4 and the 5 of the scene, which
        // is 3.2.
        Assert.Equal(1.4f + 0.5f * 3.6f, camera.myZoom, 0.001);
        PressAndMove(new(600, 300), new(500, 300));
        Release();
        Pass(30);
        Assert.Equal(Vector3.Zero, camera.pan);
        // The zoom has stopped between its start at 5 and its target of 3.2. The next drag pans as
        // usual.
        Assert.InRange(camera.zoom, 4, 4.9f);

        PressAndMove(new(600, 300), new(500, 300));
        Assert.NotEqual(Vector3.Zero, camera.pan);
    }

    /// <summary>The city is ready long before the loading page disappears.</summary>
    [Fact]
    public void The_camera_does_not_zoom_in_before_the_game_has_started()
    {
        // The state is set before the rig exists, because a camera that finds a started game
        // begins to zoom. The later target is 1.4 + 0.5 * 1.6 = 2.2.
        AppController.instance!.ChangeState(AppController.LoadingStates.loaded);
        Open(sceneZoom: 3, level: 25);
        Pass(200);
        Assert.Equal(3, View.Size);
        AppController.instance.ChangeState(AppController.LoadingStates.loaderKilled);
        Pass(30);
        Assert.InRange(View.Size, 2.3f, 2.7f);
        Pass(200);
        Assert.Equal(2.2, View.Size, 0.002);
    }

    [Fact]
    public void A_raycast_hits_the_ground_below_a_screen_position()
    {
        Open();
        Assert.False(camera.HasRaycastHit(Middle));
        var ground = new SceneObject("Ground") { new BoxCollider { Size = new(100, 0, 100) } };
        App.Scenes.Open.Last().Add(ground);
        // The call also stores its result in raycastHit, so the checks below depend on it.
        Assert.True(camera.HasRaycastHit(new(200, 100)));
        Assert.Same(ground, camera.raycastHit.SceneObject);
        AssertNear(View.ToGround(new(200, 100)), camera.raycastHit.Point);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_locked_camera_and_a_covered_city_ignore_drags_and_the_mouse_wheel(bool isCovered)
    {
        Open();
        if (isCovered)
            App.Scenes.Open.Last().Add(new SceneObject("Page", Box.Fill()) { new Canvas(), new Picture(Color.White) });
        else
            camera.lockForProductDrag = true;
        PressAndMove(new(600, 300), new(500, 300));
        TurnWheel(1, Middle);
        Release();
        Pass(30);
        Assert.Equal((Vector3.Zero, 3), (camera.pan, camera.zoom));
    }

    [Fact]
    public void The_camera_can_zoom_out_farther_in_edit_mode()
    {
        Open();
        Building.EDIT_MODE = true;
        camera.Zoomto(100);
        Assert.Equal(8.5f, camera.myZoom);
        // Leaving the edit mode must pull the target back to 4.5 at once, without another call of
        // Zoomto.
        Building.EDIT_MODE = false;
        Assert.Equal(4.5f, camera.myZoom);
        camera.Zoomto(float.MinValue);
        Assert.Equal(1, camera.myZoom);
    }
}
