namespace Pellorin.Map;

public sealed class InputManagerTests : TouchTest
{
    readonly List<string> gestures = [];

    public InputManagerTests()
    {
        void Note(InputManager sender, InputEvent.TouchEventArgs touch)
        {
            var pinch = touch.phase.ToString().StartsWith("zoom") ? $" by {touch.data:0.##}" : "";
            gestures.Add($"{touch.id} {touch.phase} {touch.inputPosition.X:0},{touch.inputPosition.Y:0}{pinch}");
        }
        Input.Began += Note;
        Input.MoveBegan += Note;
        Input.Moved += Note;
        Input.Stationary += Note;
        Input.Ended += Note;
        Input.ZoomBegan += Note;
        Input.Zoom += Note;
        Input.ZoomEnded += Note;
    }

    void Expect(params string[] expected)
    {
        Assert.Equal(expected, gestures);
        gestures.Clear();
    }

    [Fact]
    public void ATapMayTremble()
    {
        Draw(new(100, 100), new(110, 105), new(105, 100));
        Release();
        Expect("1 began 100,100", "1 ended 105,100");
    }

    [Fact]
    public void ATapDuringALongFrameIsNotALongPress()
    {
        Draw(new Vector2(100, 100));
        Fingers.Move(0, new(105, 100));
        Fingers.Release(0);
        Pass(seconds: 0.4);
        Pass();
        Expect("1 began 100,100", "1 ended 105,100");
    }

    [Fact]
    public void ALongPressIsToldOnceForEachTouch()
    {
        for (var touch = 1; touch <= 2; touch++)
        {
            Draw(new Vector2(100, 100));
            Pass(13);
            Expect($"{touch} began 100,100");
            Pass(60);
            Expect($"{touch} stationary 100,100");
            Release();
            Expect($"{touch} ended 100,100");
        }
    }

    [Fact]
    public void ADragBeginsWhereTheFingerWentDownAndIsNoLongPress()
    {
        Draw(new(100, 100), new(150, 100), new(180, 100));
        Pass(60);
        Fingers.Move(0, new(190, 100));
        Release();
        Pass();
        Expect("1 began 100,100", "1 moveBegan 100,100", "1 moved 150,100", "1 moved 180,100", "1 moved 190,100", "1 ended 190,100");
    }

    /// <summary>Often only one of two fingers moves in a frame.</summary>
    [Fact]
    public void APinchTellsHowFarTheFingersSpread()
    {
        Draw(new Vector2(400, 300));
        Fingers.Press(1, new(600, 300));
        Pass(2);
        Fingers.Move(0, new(395, 300));
        Fingers.Move(1, new(605, 300));
        Pass();
        Fingers.Move(1, new(615, 300));
        Pass(2);
        Expect("1 began 400,300", "1 zoomBegan 500,300 by 0", "1 zoom -210,0 by 10", "1 zoom -220,0 by 10");

        // the finger that stays begins its way where it is
        Release(0);
        Pass(2);
        Fingers.Move(1, new(715, 300));
        Pass();
        Release(1);
        Expect("1 zoomEnded 505,300 by 10", "1 moveBegan 615,300", "1 moved 715,300", "1 ended 715,300");
    }

    [Fact]
    public void AStepOfTheWheelIsAWholePinch()
    {
        TurnWheel(-1, new(300, 200));
        Expect("0 zoomBegan 0,0 by -10", "0 zoom 0,0 by -10", "0 zoomEnded 0,0 by -10");
        Assert.Equal(new(300, 200), Input.inputPosition);
    }

    /// <summary>Who drags or spreads two fingers means what he sees. The one that stays, and trembles, taps nothing.</summary>
    [Theory]
    [InlineData(0, 0, "")]
    [InlineData(20, 0, "began moveBegan moved ended")]
    [InlineData(1, 60, "zoomBegan zoom zoomEnded")]
    public void APressThatNobodyGetsIsNoTap(float way, float wayOfOther, string told)
    {
        App.Ui.IgnoreLatePresses();
        Pass();
        Draw(new Vector2(400, 300));
        if (wayOfOther > 0)
        {
            Fingers.Press(1, new(600, 300));
            Pass();
            Fingers.Move(1, new(600 + wayOfOther, 300));
            Pass();
            Release(1);
        }
        Fingers.Move(0, new(400 + way, 300));
        Pass();
        Release();
        Assert.Equal(told, string.Join(" ", gestures.Select(gesture => gesture.Split(' ')[1])));
    }

    /// <summary>Without its end, a building would stay in the air and the next tap would be lost.</summary>
    [Theory]
    [InlineData("the window lost the focus")]
    [InlineData("the input was locked")]
    [InlineData("two fingers left at once")]
    public void ATouchEndsAlsoWhenNobodySawIt(string why)
    {
        Draw(new Vector2(100, 100));
        if (why == "two fingers left at once")
        {
            Fingers.Press(1, new(200, 100));
            Pass();
            Fingers.Release(1);
        }
        InputManager.disableForTutorial = why == "the input was locked";
        if (why == "the window lost the focus")
            Fingers.ReleaseAll();
        Release();
        InputManager.disableForTutorial = false;
        Pass();
        Draw(new Vector2(300, 100));
        gestures.RemoveAll(gesture => gesture.Contains("zoom"));
        Assert.Equal(3, gestures.Count);
        Assert.StartsWith("1 ended", gestures[1]);
        Assert.Equal("2 began 300,100", gestures[2]);
    }

    [Fact]
    public void ALockedCityIsDeafUntilTheNextSession()
    {
        var keys = 0;
        Input.KeyDown += (_, _) => keys++;
        InputManager.disableForTutorial = InputManager.disableForBuildingManipulation = true;
        App.Input.KeysDown.Add(Key.Back);
        Draw(new Vector2(100, 100));
        Release();
        TurnWheel(1, default);
        Expect();
        Assert.Equal(0, keys);

        App.Scenes.Open.Last().Add(new SceneObject("Next session") { new InputManager() });
        Assert.False(InputManager.disableForNow);
        App.Input.KeysDown.Add(Key.Back);
        Pass();
        Assert.Equal(1, keys);
    }

    [Fact]
    public void ADragThatBeganOnAButtonBelongsToIt()
    {
        App.Scenes.Open.Last().Add(new SceneObject("Screen", Box.Fill())
        {
            new Canvas(),
            new SceneObject("Button", Box.At(0, 0, 100, 100, Anchor.BottomLeft)) { new Picture(Color.White) },
        });
        var onButton = new List<bool>();
        Input.MoveBegan += (_, touch) => onButton.Add(touch.hitRaycastOnGUI);
        Draw(new(90, 50), new(200, 50));
        Release();
        Draw(new(110, 50), new(50, 50));
        Assert.Equal([true, false], onButton);
    }
}
