/*
 * Connects a small JavaScript program to the game and checks both directions of the traffic
 * between them. Tests send commands through Run or call TrainingManager2 directly, let time pass,
 * and look at the game. In return, the game reports touches, heartbeats and the tokens of finished
 * actions, which the program collects in a list. TakeReceivedEvents empties that list, so each
 * check sees just what has arrived since the last one. Many waits lie closely around a delay of
 * the game, and changing them can change what is tested.
 */
namespace Pellorin.EndToEnd;

/// <summary>
/// Tests tutorials in the server's JavaScript program. The program in these tests controls the game and records the events that it
/// receives.
/// </summary>
public sealed class ScriptedTutorialTests : GameplayTest
{
    /// <summary>
    /// Replaces the callbacks of the tutorial controller with functions that write to one list.
    /// Names of events and tokens stand side by side in it, so a test searches for its token among
    /// them.
    /// </summary>
    const string Program = """
        globalThis.heard = [];
        for (const name of ['touchDown', 'touchUp', 'heartbeat'])
            TutorialController[name] = () => { heard.push(name); };
        TutorialController.isEnabled = () => true;
        TutorialController.stepActionFinishedForToken = token => { heard.push(token); };
        """;

    public ScriptedTutorialTests()
    {
        // Remembers which controller already has the handler. If Configure runs again for the same
        // one, a second handler would execute the program twice and empty the list of events,
        // while a new controller needs its own handler.
        AppController? taught = null;
        Configure = _ =>
        {
            if (taught == AppController.instance)
                return;
            taught = AppController.instance;
            taught!.StateChanged += (_, args) =>
            {
                // The program is installed while the map is loading, so that it is there when play
                // begins.
                if (args.loadingState == AppController.LoadingStates.loadingMap)
                    Begin(Program);
            };
        };
        // The start comes last because the game must find Configure already set.
        StartGame();
    }

    static TrainingManager2 Tutorial => TrainingManager2.instance!;

    [Fact]
    public void The_program_receives_touches_and_heartbeats_until_its_tutorial_ends()
    {
        // Drops the events from the start of the game, which would otherwise mix with the ones
        // expected below.
        TakeReceivedEvents();
        Touch(new Vector2(640, 360));
        Pass(1.1);
        // The number of heartbeats and their place among the touches do not matter, so duplicates
        // are removed and the rest is sorted.
        Assert.Equal(["heartbeat", "touchDown", "touchUp"], TakeReceivedEvents().Distinct().Order());

        Run("_emitEvent('TutorialStepCompleted', { key: 'first' })");
        Run("_tutorial.finished()");
        // Events from before the end of the tutorial are still allowed. From here on there must be
        // none, neither for the touch nor for the two seconds that follow.
        TakeReceivedEvents();
        Touch(new Vector2(640, 360));
        Pass(2);
        Assert.Empty(TakeReceivedEvents());
    }

    /// <summary>The arrow hops, so there is sometimes a gap between its tip and the button.</summary>
    [Fact]
    public void A_press_below_an_arrows_tip_clicks_the_button_it_points_at()
    {
        Tutorial.showPointer("point_build_menu");
        Pass(1);
        var button = App.Scenes.Find<UIArrow>()!.SceneObject.GetInParents<Button>()!.Box.WorldRectangle;
        // The vertical axis points up, so this is 5 units above the button's upper edge, in the
        // gap where the arrow hops.
        Touch(new Vector2(button.Middle.X, button.Top + 5));
        Pass(1);
        Assert.Equal(Navigator.ScreenType.menu, Navigator.instance!.GetLastScreenType());
    }

    [Fact]
    public void The_buttons_work_again_after_the_program_has_hidden_an_arrow()
    {
        Run("_tutorial.showPointer('point_build_menu')");
        Pass(1);
        Run("_tutorial.hidePointer('point_build_menu')");
        Pass(1);
        // This is not the button that the arrow pointed at, so the click shows that the others
        // have been released too.
        Click("settings");
        Pass(1);
        Assert.Equal(Navigator.ScreenType.settings, Navigator.instance!.GetLastScreenType());
    }

    /// <summary>The page that was closed before also has a close button, which must not get the arrow.</summary>
    [Fact]
    public void The_program_can_point_at_the_close_button_of_a_page()
    {
        foreach (var page in (Navigator.ScreenType[])[Navigator.ScreenType.menu, Navigator.ScreenType.settings])
        {
            Navigator.instance!.PopAll(quick: true);
            Navigator.instance.Push(page);
            Pass(1);
        }
        Run("_tutorial.showPointer('point_close')");
        Pass(1);
        var arrow = Assert.Single(App.Scenes.FindAll<UIArrow>()).SceneObject.Box.WorldRectangle;
        Assert.True(arrow.Top < 720, "The arrow is above the window.");
        // The arrow itself is touched, and the touch must reach the close button below it.
        Touch(arrow.Middle);
        Pass(1);
        Assert.Equal(0, Navigator.instance!.OpenScreensCount);
        Assert.Contains("point_close", TakeReceivedEvents());
        Click("settings"); // The other buttons work again.
        Pass(1);
        Assert.Equal(1, Navigator.instance.OpenScreensCount);
    }

    [Fact]
    public void An_animated_hand_shows_beginners_how_to_drag_a_product()
    {
        // Level 3 comes first to show that the hand is missing there. The helper closes the screen
        // before each use, so the two calls do not affect each other.
        Assert.Null(OpenField(level: 3));
        var hand = OpenField(level: 2)!;
        var start = hand.Transform.LocalPosition.Y;
        Pass(2);
        Assert.True(hand.Transform.LocalPosition.Y > start + 100);
        Navigator.instance!.PopAll(quick: true);
        Pass(6);
        // The hand must disappear together with its screen, although the test still holds a
        // reference to it.
        Assert.False(hand.ActiveInHierarchy);

        // Opens a field's screen and returns the hand that is visible two seconds later, or null.
        SceneObject? OpenField(int level)
        {
            Player.level = level;
            Navigator.instance!.PopAll(quick: true);
            Tap(SceneManager.instance!.mapElements.GetAll(MapElement.Type.plantProducer)[0]);
            Pass(1.4);
            // The hand must not be there after 1.4 seconds but after 2, so it appears somewhere in
            // the last 0.6 seconds.
            Assert.Null(Hand());
            Pass(0.6);
            return Hand();
        }

        static SceneObject? Hand() => App.Scenes.FindAll<FactoryAvailabledSingleItemRenderer>()
            .Select(row => row.SceneObject.Find("Ghost")).FirstOrDefault(ghost => ghost is { ActiveInHierarchy: true });
    }

    [Fact]
    public void The_program_can_show_pointers_and_hints_and_lock_the_game()
    {
        // Collects the notifications in the order of their arrival, for the comparison with the
        // complete list at the end.
        List<string> seen = [];
        Tutorial.OnPointerShowEvent += key => seen.Add("show " + key);
        Tutorial.OnPointerHideEvent += key => seen.Add("hide " + key);
        Tutorial.OnHintShowEvent += key => seen.Add("glow " + key);
        Tutorial.OnHintHideEvent += key => seen.Add("dim " + key);
        Tutorial.OnBlockAllTouchChanged += (_, blocks) => seen.Add(blocks ? "block" : "free");

        Assert.Equal("carrots", Run("_tutorial.showPointer('carrots')"));
        Assert.Equal(("carrots", true), (Tutorial.lastPointerKey, Tutorial.locked));
        // Takes the place of the player's click on the target.
        Tutorial.pointerCompleted("carrots");
        Pass(0.3);
        Run("_tutorial.showPointer('rabbit')"); // The game must stay locked between the two pointers.
        // Together with the pause above, 0.7 seconds have passed since the first pointer was
        // completed. An unlocking that was still pending from it would have happened by now.
        Pass(0.4);
        Assert.True(Tutorial.locked);
        Assert.Contains("carrots", TakeReceivedEvents());
        Run("_tutorial.hidePointer('rabbit')");
        Pass(0.6);
        Assert.Equal(("", false), (Tutorial.lastPointerKey, Tutorial.locked));

        Run("_tutorial.showHint('field', 2)");
        // The hint ends by itself after 2 seconds. Hiding it again afterwards is reported as well,
        // which is why the list below contains the same entry twice.
        Pass(2.1);
        Run("_tutorial.hideHint('field')");

        Run("_tutorial.lockMapClick()");
        // Unlocking takes effect with a delay, so locking again at once must cancel it. A second
        // later the game must still be locked.
        Run("_tutorial.unlockMapClick(); _tutorial.lockMapClick()");
        Pass(1);
        Assert.True(Tutorial.locked);
        Run("_tutorial.unlockMapClick()");
        Pass(0.6);
        Assert.False(Tutorial.locked);

        var token = Run("_tutorial.waitSeconds(2, true)");
        Pass(1.9);
        Assert.DoesNotContain(token, TakeReceivedEvents());
        // During the wait an invisible object in front of the city catches every touch at this
        // point.
        Assert.Equal("GUIBlocker", App.Ui.ObjectAt(new(640, 360))?.Name);
        Pass(0.3);
        Assert.Contains(token, TakeReceivedEvents());
        // The token arrives before the lock is released, so the program can start its next step
        // without the player getting in between.
        Assert.True(Tutorial.locked);
        Pass(0.5);
        Assert.False(Tutorial.locked);
        Assert.Null(App.Ui.ObjectAt(new(640, 360)));
        // Although the map was also locked, there is just one pair of block and free.
        Assert.Equal(["show carrots", "show rabbit", "hide rabbit", "glow field", "dim field", "dim field", "block", "free"], seen);
    }

    [Fact]
    public void The_program_can_show_dialogs_animations_tasks_and_alerts()
    {
        // One token stands for the whole list of dialogs. It must not arrive before the second one
        // has been read.
        var token = Run("_tutorial.showDialog(['first_customer_dialog', 'rabbit_dialog'])");
        foreach (var _ in (int[])[1, 2])
        {
            Pass(1);
            Assert.DoesNotContain(token, TakeReceivedEvents());
            Touch(new Vector2(640, 600)); // The first touch shows the complete text.
            Touch(new Vector2(640, 600));
        }
        Pass(0.2);
        // Counts the token among all events, as the touches and heartbeats are in the same list.
        Assert.Single(TakeReceivedEvents(), token);
        Assert.True(Tutorial.locked);
        Pass(1);
        Assert.False(Tutorial.locked);
        Assert.Empty(PopupManager.instance!.openPopups);

        foreach (var (key, popup) in ((string, PopupManager.PopupType)[])[("produce_animation", PopupManager.PopupType.wheatTraining),
                     ("collect_animation", PopupManager.PopupType.wheatTraining),
                     ("factory_produce", PopupManager.PopupType.factoryTraining2),
                     ("factory_collect", PopupManager.PopupType.factoryTraining2)])
        {
            token = Run($"_tutorial.showAnimationDialog('{key}')");
            Pass(1);
            Touch(new Vector2(20, 360)); // A click beside the popup does not close it before its button appears.
            Pass(3);
            Assert.Equal((popup, true), (Assert.Single(PopupManager.instance.openPopups).type, Tutorial.isAnimationDialogPresent));
            Assert.DoesNotContain(token, TakeReceivedEvents());
            // Of the four keys, only factory_collect ends this way. In collect_animation the word
            // stands at the beginning, so that popup is closed with its button.
            if (key.EndsWith("collect"))
                Touch(new Vector2(20, 360)); // A touch beside the popup closes it.
            else
                Click("ok_button");
            Pass(1);
            Assert.Single(TakeReceivedEvents(), token);
            Assert.False(Tutorial.isAnimationDialogPresent);
        }
        // For an unknown key the token comes back at once, so that a program does not wait for a
        // popup that never opens.
        token = Run("_tutorial.showAnimationDialog('unknown')");
        Pass(0.1);
        Assert.Single(TakeReceivedEvents(), token);

        Run("_tutorial.showMiniDialog('rabbit_dialog')");
        Pass(0.5);
        Assert.True(TaskOverlay.instance!.isActive);
        var bubble = TaskOverlay.instance.SceneObject.Find("Task/Bubble")!.Box.WorldRectangle.Middle;
        // The value starts as true and only the event can change it. The check therefore also
        // fails if no event arrives.
        var isForCity = true;
        InputManager.instance!.Ended += (_, touch) => isForCity = !touch.hitRaycastOnGUI;
        Touch(bubble);
        Assert.False(isForCity);
        Run("_tutorial.hideMiniDialog()");
        Assert.False(TaskOverlay.instance.isActive);

        Run("_tutorial.showOnScreenAlert('rabbit_dialog', true)");
        Pass(0.3);
        Assert.Contains(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == "rabbit_dialog");
    }

    [Fact]
    public void The_program_can_move_the_camera_close_pages_and_delay_events()
    {
        var house = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHouse)[0];
        Run("_tutorial.zoomTo(1.5)");
        Run("_tutorial.moveCameraToBuilding(-77)"); // No building has this id.
        // The program knows buildings by their ids, which are the keys of the player's buildings,
        // so the id of the house is looked up by its value.
        Run($"_tutorial.moveCameraToBuilding({Player.buildings.Single(entry => entry.Value == house).Key})");
        Pass(5);
        Assert.True((OnScreen(house.Transform.Position) - new Vector2(640, 360)).Length() < 40);

        Navigator.instance!.Push(Navigator.ScreenType.menu);
        // A screen and a popup are open together, since the command has to close both kinds.
        PopupManager.instance!.Add(PopupManager.PopupType.info, "coop");
        Pass(1);
        Run("_tutorial.closeAllPopupsAndScreens()");
        Pass(1);
        Assert.Equal((0, 0), (Navigator.instance.OpenScreensCount, PopupManager.instance.openPopups.Count));

        var flushed = 0;
        Server.On("OnTraining2Proceed", _ => flushed++);
        Run("_tutorial.disableNetworkFlush()");
        Run("_tutorial.flush('first')");
        Pass(30);
        // After 30 seconds the event has been handed over for sending but has not reached the
        // server, because flushing is disabled.
        Assert.Equal(("OnTraining2Proceed step=first", 0), (SentEvents[^1], flushed));
        Run("_tutorial.enableNetworkFlush()");
        Pass(2);
        // The event that was held back must arrive after all, and only once.
        Assert.Equal(1, flushed);
    }

    /// <summary>
    /// Starts the code without waiting for it. The handler in the constructor uses this directly,
    /// because it runs while the game is loading and cannot let time pass itself.
    /// </summary>
    static Task<JsScriptValue> Begin(string source) => JsScriptEngine.instance!.ExecuteRawJsAsync(source);

    /// <summary>Runs JavaScript code and returns its result as text.</summary>
    string Run(string source)
    {
        var answer = Begin(source);
        // The game has to move on for the code to finish. Reading Result too early would block the
        // very thread that advances the game. As a consequence, every call of Run can use up some
        // game time.
        PassUntil(() => answer.IsCompleted);
        return answer.Result.ToString();
    }

    /// <summary>Returns the events that the program has received since the last call.</summary>
    string[] TakeReceivedEvents() => Run("heard.splice(0).join()").Split(',', StringSplitOptions.RemoveEmptyEntries);
}
