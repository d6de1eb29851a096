/*
 * Plays the tutorial on a simulated clock and follows it by the keys of its steps. The inherited
 * Act does what the tutorial currently asks for and returns false if it finds nothing to do. Tests
 * about a certain step reach it with PlayUntil, which repeats Act, or set the account to a later
 * step and call StartGame. They then interfere, for example with a restart, a long press or a
 * closed screen, and check the arrows, texts, popups or the next step.
 */
using Xunit.Abstractions;

namespace Pellorin.EndToEnd;

/// <summary>Tests the tutorial with a simulated new player, who plays for the first hour.</summary>
public sealed class FirstHourTests(ITestOutputHelper output) : NewPlayerTest
{
    /// <summary>The time at which the test's clock starts.</summary>
    static readonly DateTimeOffset begin = new(2026, 12, 24, 12, 0, 0, TimeSpan.Zero);

    /// <summary>
    /// Counts simulated time from a fixed begin and not from the last StartGame. Limits such as 10
    /// or 60 minutes therefore cover all sessions of a test together, however fast the test itself
    /// runs.
    /// </summary>
    double Minute => (Clock.GetUtcNow() - begin).TotalMinutes;

    static TrainingStep[] Steps => Tutorial.trainingData.traningSteps;

    /// <summary>
    /// A larger index means further progress. A key that is not in the list gives -1.
    /// </summary>
    static int StepIndex => Array.FindIndex(Steps, step => step.key == Tutorial.currentStepKey);

    /// <summary>
    /// Looks only at the first line of an opened caravansary. A missing building, or one without
    /// lines, gives false instead of an exception.
    /// </summary>
    static bool IsCaravanUnderWay => SceneManager.instance!.mapElements.Get<Caravansary>(MapElement.Type.caravansary) is { } house
        && house.IsOpened() && house.lines is [{ waiting: true }, ..];

    /// <summary>Whether the tutorial lets the player move the city. Ignores the lock during the celebration of a new level.</summary>
    static bool IsViewFree => !CameraPan.instance!.lockForTutorial || InputManager.disableForTutorial;

    [Fact]
    public void A_cooperative_new_player_sends_the_first_caravan_within_an_hour()
    {
        // idle grows by 3 in each round in which Act finds nothing to do, and returns to 0 as soon
        // as Act does something. During the first ten minutes, six such rounds in a row give 18,
        // which the final limit of 20 accepts, but a seventh gives 21 and fails the test.
        var (step, idle, longest) = ("", 0, 0);
        while (!IsCaravanUnderWay && Minute < 60)
        {
            // The logged text itself assigns the new key to step, just as the text about idle time
            // below assigns longest. Without these assignments, the comparisons would keep using
            // the old values.
            if (step != Tutorial.currentStepKey)
                output.WriteLine($"{Minute:0.0}  {step = Tutorial.currentStepKey}   level {Player.level}, xp {Player.xp}, money {Player.money}, people {Player.population}");
            Assert.True(IsViewFree || TrainingManager.IsLocked, $"The city cannot be moved at {Tutorial.currentStepKey}.");
            if (Act())
                idle = 0;
            else
            {
                Pass(1);
                idle += 3;
                if (Minute < 10 && idle > longest)
                    output.WriteLine($"{Minute:0.0}  nothing to do for {longest = idle} s; {Describe()}");
            }
        }
        output.WriteLine($"{Minute:0.0}  level {Player.level}, idle for {longest} s at most");
        Assert.True(IsCaravanUnderWay, $"The player is stuck at {Tutorial.currentStepKey}, level {Player.level}; {Describe()}");
        Assert.True(Player.level >= 5);
        Assert.True(App.Scenes.Find<CaravansaryIndicator>()!.SceneObject.Find("Button")!.Active,
            "The button that opens the caravansary is hidden.");
        Assert.InRange(longest, 0, 20);
    }

    [Fact]
    public void The_tutorial_continues_after_a_restart_at_each_of_its_steps()
    {
        HashSet<string> seen = [];
        while (Player.level < 3 && Minute < 30)
        {
            // Restarts only once for each key. If a restart falls back to a step that was already
            // seen, Act carries on from there without another restart, so the run still makes
            // progress.
            if (seen.Add(Tutorial.currentStepKey))
            {
                output.WriteLine($"{Minute:0.0}  {Tutorial.currentStepKey}   level {Player.level}, xp {Player.xp}");
                // Searches backwards from the current step to the first one, which is StepIndex +
                // 1 elements. If the current index is 5 and the last primary step up to there is
                // 3, the restart may return to 3 but not to 2.
                var saved = Array.FindLastIndex(Steps, StepIndex, StepIndex + 1, step => step.isPrimary);
                StartGame();
                Assert.True(StepIndex >= saved,
                    $"The restart moved the tutorial from {Steps[saved].key} back to {Tutorial.currentStepKey}.");
            }
            Act();
        }
        Assert.True(Player.level >= 3, $"The player is stuck at {Tutorial.currentStepKey}, level {Player.level}; {Describe()}");
    }

    /// <summary>
    /// The button disappears with the session. In the middle of a session, this would count as if the player had clicked the button.
    /// </summary>
    [Fact]
    public void A_reload_while_the_tutorial_points_at_a_button_causes_no_error()
    {
        PlayUntil("point_build_menu");
        Pass(1);
        Reload();
        Assert.Equal("point_build_menu", Tutorial.currentStepKey);
    }

    [Fact]
    public void A_popup_explains_how_to_harvest_the_first_field()
    {
        PlayUntil("open_wheat_training_collect_popup");
        Pass(1);
        Assert.Contains(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == "wheatTraining_collect");
    }

    [Fact]
    public void Fields_sown_in_two_sessions_complete_the_sowing_task()
    {
        PlayUntil("task_produce_carrot");
        // One field before the restart and two after it make three, the number that completes this
        // task within one session in another test. If the count began again at zero, the step
        // would not change.
        Sow(1);
        StartGame();
        Sow(2);
        Assert.NotEqual("task_produce_carrot", Tutorial.currentStepKey);
    }

    /// <summary>The seeds are drawn above the mentor's speech bubble, so they would cover its text.</summary>
    [Fact]
    public void The_mentor_waits_until_the_player_drops_the_seeds()
    {
        PlayUntil("task_produce_carrot");
        Sow(3);
        // Stands for a player who still holds the seeds. It is set before more time passes, so the
        // dialog is already the current step while its popup has to wait.
        CameraPan.instance!.lockForProductDrag = true;
        Assert.Equal("first_customer_dialog", Tutorial.currentStepKey);
        Pass(3);
        Assert.Null(App.Scenes.Find<MentorPopup>());
        CameraPan.instance.lockForProductDrag = false;
        Pass(1);
        Assert.NotNull(App.Scenes.Find<MentorPopup>());
    }

    [Fact]
    public void A_player_who_sends_the_first_customer_away_learns_to_serve_the_next()
    {
        PlayUntil("task_pass_order_carrot");
        // Single also checks that there is exactly one customer. After the deletion, only a
        // customer who comes later can complete the task.
        Assert.Single(OrderProvider.Instance!.CurrentOrderCharacters).Order.Delete();
        Pass(5);
        Assert.Equal("task_pass_order_carrot", Tutorial.currentStepKey);
        PlayUntil("rabbit_dialog");
        Assert.Contains(SentEvents, action => action.StartsWith("OnCompleteOrder") && action.Contains("requirement=carrot"));
        Assert.Equal(1, Player.level);
    }

    [Fact]
    public void A_player_who_levels_up_before_the_first_customer_still_names_the_city()
    {
        PlayUntil("task_pass_order_carrot");
        Player.xp = Player.maxXp; // Even at level 1, the player can buy enough decorations for this.
        PlayUntil("select_name");
        PassUntil(() => PopupManager.instance!.openPopups is [UserPassPopup]);
        PlayUntil("home_dialog");
        Assert.Equal(2, Player.level);
    }

    [Fact]
    public void A_long_press_on_the_building_of_the_current_task_does_not_end_the_task()
    {
        PlayUntil("task_pass_order_carrot");
        PressBack();
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
        var station = SceneManager.instance!.mapElements.GetAll(MapElement.Type.order)[0];
        // Puts the station in the middle of the screen, so that the long press can reach it.
        CameraPan.instance!.MovetoImmediate(station.Transform.Position, Vector2.Zero);
        Pass(1);
        Hold(station);
        Screen<EditModeScreen>();
        Click("accept");
        PlayUntil("rabbit_dialog");
    }

    [Fact]
    public void The_tutorial_points_at_a_ripe_field_if_the_harvest_is_incomplete()
    {
        PlayUntil("wait_collect_carrot");
        var fields = SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer);
        // If all fields are still ripe, one is harvested here, so that the harvest is begun but
        // incomplete when the game restarts.
        if (fields.TrueForAll(field => field.workingState == FactoryProduct.State.ready))
            fields[0].Collect(0);
        Pass(0.5);
        StartGame();
        PlayUntil("point_first_plantProducer");
        AssertRipeFieldIsShown();
        PlayUntil("wait_collect_carrot");
        Assert.DoesNotContain(App.Scenes.FindAll<BuildingTrainingListener>(), listener => listener.arrowExists);
        SceneManager.instance.DispatchEarthTouch(passTrainingLock: false); // The player closes the field's screen without harvesting.
        AssertRipeFieldIsShown();
        // The player opens another field, and harvests the one at which the arrow points.
        var ripe = SceneManager.instance.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer)
            .FindAll(field => field.workingState == FactoryProduct.State.ready);
        var shown = ripe.Single(field => field.Get<BuildingTrainingListener>()!.arrowExists);
        // Needs at least two ripe fields: the one with the arrow, and another one whose screen is
        // opened. The field with the arrow is then harvested behind that screen, so the arrow has
        // to choose a new field after the screen closes.
        Tap(ripe.First(field => field != shown));
        Pass(1);
        Assert.NotEqual(shown, Screen<FactorySingleScreen>().factory);
        shown.Collect(0);
        Click("close");
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
        Pass(1);
        AssertRipeFieldIsShown();
        Tap(shown); // This field is empty now, and the arrow points at another one.
        Pass(1);
        Click("close");
        Assert.False(Navigator.instance.IsAnyScreenOpen());
        Pass(1);
        Tap(SceneManager.instance.mapElements.GetAll(MapElement.Type.order)[0]);
        Click("close");
        Pass(1);
        AssertRipeFieldIsShown();

        // Waits for an arrow first, because it may return only after some time. Single then
        // rejects two arrows at once, and the last check rejects an arrow at another kind of
        // building or at a field that is not ripe.
        void AssertRipeFieldIsShown()
        {
            PassUntil(() => App.Scenes.FindAll<BuildingTrainingListener>().Any(listener => listener.arrowExists));
            var shown = App.Scenes.FindAll<BuildingTrainingListener>().Single(listener => listener.arrowExists).building;
            Assert.Equal(FactoryProduct.State.ready, Assert.IsType<Factory2>(shown).workingState);
        }
    }

    [Fact]
    public void Closing_the_rabbits_screen_without_feeding_it_brings_the_arrow_back()
    {
        PlayUntil("wait_produce_rabbitDNA");
        Pass(1);
        Assert.DoesNotContain(App.Scenes.FindAll<BuildingTrainingListener>(), listener => listener.arrowExists);
        SceneManager.instance!.DispatchEarthTouch(passTrainingLock: false);
        PassUntil(() => App.Scenes.FindAll<BuildingTrainingListener>().Any(listener => listener.arrowExists));
        var shown = App.Scenes.FindAll<BuildingTrainingListener>().Single(listener => listener.arrowExists).building!;
        Assert.Equal(MapElement.Type.rabbit, shown.type);
        Pass(1); // The camera first has to reach the rabbit, because a press during its movement could miss the rabbit.
        Hold(shown); // A long press lifts the animal instead of following the arrow.
        Screen<EditModeScreen>();
        Click("accept");
        PlayUntil("point_first_rabbit_second");
    }

    [Fact]
    public void A_fed_rabbit_shows_its_progress_bar_without_a_click()
    {
        PlayUntil("wait_produce_rabbitDNA");
        var rabbit = SceneManager.instance!.mapElements.Get<Factory2>(MapElement.Type.rabbit)!;
        // Starts the production directly, without a tap on the rabbit, so the progress bar has to
        // open by itself. Meanwhile the player stays locked, without an arrow and with the menu
        // buttons disabled.
        rabbit.Produce(rabbit.availableProducts[0]);
        PassUntil(() => App.Scenes.Find<SingleFactoryProgressbar>() != null);
        Assert.True(TrainingManager.IsLocked);
        Assert.DoesNotContain(App.Scenes.FindAll<BuildingTrainingListener>(), listener => listener.arrowExists);
        Assert.DoesNotContain(App.Scenes.FindAll<MenuButton>(), menu => menu.Get<Button>()!.Interactable);
    }

    [Fact]
    public void A_player_without_people_builds_a_home_before_the_laboratory()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (3, 70, "task_open_smallHut_2");
        StartGame();
        Assert.Equal(0, Player.population);
        PlayUntil("laboratory_dialog");
        Assert.True(Player.population > 0);
    }

    /// <summary>The player reaches the next level before the lesson about land.</summary>
    [Fact]
    public void A_player_who_levels_up_quickly_still_gets_the_lesson_about_land()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (3, 100, "task_open_ecosystem");
        StartGame();
        List<string> heard = [];
        // Both handlers write to the same list, so the comparison at the end also proves the
        // order: first the celebration of level 4, then the lesson about land, then the generator.
        Tutorial.OnLevelupEnds += () => heard.Add($"level {Player.level}");
        Tutorial.OnDialogEvent += (step, _) => heard.Add(step.key);
        Player.xp = Player.maxXp;
        PlayUntil("task_build_smallGenerator");
        Assert.Equal(["level 4", "land_dialog", "generator_dialog"], heard);
    }

    /// <summary>
    /// At these points a press could miss the building, because a field is flat, and the road behind the bridge is visible through a gap.
    /// </summary>
    [Theory, InlineData("plantProducer"), InlineData("bridge")]
    public void A_press_below_an_arrows_tip_selects_the_building_it_points_at(string kind)
    {
        TrainingManager2.instance!.showPointer($"point_first_{kind}");
        Pass(3); // Waits until the camera has stopped.
        var arrow = App.Scenes.Find<WorldArrow>()!;
        var building = arrow.SceneObject.GetInParents<Building>()!;
        Assert.Equal(kind, building.typeString);
        var (tip, middle) = (OnScreen(arrow.Transform.Position), OnScreen(building.Transform.Position));
        // Checks eleven points on the line from the tip to the middle of the building: step 0 is
        // the tip, step 5 lies halfway, and step 10 is the middle.
        Assert.All(Enumerable.Range(0, 11), step => Assert.Equal(building, Touched.At(Vector2.Lerp(tip, middle, step / 10f))));
    }

    [Fact]
    public void The_mentors_text_does_not_cover_the_fields_that_it_is_about()
    {
        PlayUntil("task_produce_carrot");
        Pass(1);
        var fields = SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer);
        var words = App.Scenes.FindAll<TextLocalization>().Single(text => text.localizationKey == "task_produce_carrot").SceneObject.Box;
        var middle = words.WorldRectangle.Middle;
        // The offset counts from the middle of a screen of 1280 by 720. A text with its middle at
        // (640, 560) gives (0, 200), which puts the second field right behind the text. Showing
        // the task again then has to uncover the fields.
        CameraPan.instance!.MovetoImmediate(fields[1].Transform.Position, middle - new Vector2(640, 360));
        _ = TaskOverlay.instance!.ShowNewTask("task_produce_carrot");
        Pass(1);
        Assert.All(fields, field => Assert.False(words.Contains(WorldCamera.Main!.View.ToScreen(field.Transform.Position))));
    }

    [Fact]
    public void The_mentors_text_does_not_cover_a_finished_building_that_the_player_has_to_open()
    {
        PlayUntil("task_open_zebra");
        Pass(3); // Waits until the text has appeared and the camera has stopped.
        var home = SceneManager.instance!.mapElements.Get<Factory2>(MapElement.Type.zebra)!;
        var words = App.Scenes.FindAll<TextLocalization>().Single(text => text.localizationKey == "task_open_zebra").SceneObject.Box;
        CameraPan.instance!.MovetoImmediate(home.Transform.Position, words.WorldRectangle.Middle - new Vector2(640, 360));
        Pass(1);
        // The text may cover the home until it can be opened. These two checks confirm that it is
        // covered at first, because otherwise the last check could succeed without any movement.
        Assert.NotEqual(Building.State.opening, home.state);
        Assert.True(words.Contains(OnScreen(home.Transform.Position)));
        PassUntil(() => home.state == Building.State.opening);
        Pass(1);
        Assert.False(words.Contains(OnScreen(home.Transform.Position)));
    }

    [Fact]
    public void The_fields_of_the_current_task_still_glow_after_a_quest_has_pointed_at_one()
    {
        PlayUntil("task_produce_carrot");
        Pass(1);
        var glowing = GlowingFields();
        Assert.NotEmpty(glowing);
        TrainingManager2.instance!.showHint($"building{glowing[0].id}", 2);
        Pass(3);
        Assert.Equal(glowing, GlowingFields());

        static List<MapElement> GlowingFields() => [.. App.Scenes.FindAll<SelectGlowDecorator>().Select(glow => glow.owner)];
    }

    /// <summary>The mentor's text may then cover the building that she talks about.</summary>
    [Fact]
    public void The_camera_moves_to_a_selected_field_even_while_the_mentor_talks()
    {
        PlayUntil("task_pass_order_carrot");
        Pass(1);
        var fields = SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer);
        // Harvesting and sowing all fields again gives them the same state, so that the one
        // finished below is the field to select.
        foreach (var field in fields)
            field.Collect(0);
        Sow(fields.Count);
        fields[0].FinishProduction(sendEvent: true);
        Tap(fields[0]);
        Pass(2);
        Assert.Equal(fields[0], Screen<FactorySingleScreen>().factory);
        Assert.Contains(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == "task_pass_order_carrot");
        Assert.InRange(Vector2.Distance(OnScreen(fields[0].Transform.Position), new(640, 360)), 0, 10);
    }

    [Fact]
    public void Marks_in_the_build_menu_lead_to_the_building_of_the_current_task()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (2, 40, "task_build_zebra");
        StartGame();
        Navigator.instance!.Push(Navigator.ScreenType.menu);
        Pass(1);
        Click(Mark().SceneObject);
        Assert.Equal("zebra", Mark().SceneObject.GetInParents<MenuBuildingItemRenderer>()!.GetData()!.rules.name);

        // Single demands exactly one mark in the menu, and the search for the parent leaves out
        // the same picture elsewhere. The test calls this again after its click, because the mark
        // then has to be on the item of the zebra.
        static Picture Mark() => App.Scenes.FindAll<Picture>()
            .Single(picture => picture.Sprite == Kit.Sprite("mentor-head") && picture.SceneObject.GetInParents<MenuScreen>() != null);
    }

    [Fact]
    public void The_mentors_task_stays_visible_except_while_the_player_moves_buildings()
    {
        PlayUntil("task_produce_carrot");
        Pass(30);
        Assert.True(IsTaskShown());
        Building.EDIT_MODE = true;
        Assert.False(IsTaskShown());
        // The flag belongs to the class and not to one building, so it is set back here. The text
        // has to return at once, without any time passing.
        Building.EDIT_MODE = false;
        Assert.True(IsTaskShown());

        static bool IsTaskShown() => App.Scenes.FindAll<TextLocalization>().Any(text => text.localizationKey == "task_produce_carrot");
    }

    /// <summary>
    /// Sows up to count fields that are waiting. If fewer are waiting, it sows just these without
    /// an error. The half second at the end gives the tutorial time to react, so callers can check
    /// its step right away.
    /// </summary>
    void Sow(int count)
    {
        foreach (var field in SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer)
            .FindAll(field => field.workingState == FactoryProduct.State.wait).Take(count))
            Assert.True(field.Produce(new("carrot")));
        Pass(0.5);
    }

    /// <summary>
    /// Returns at once if the step is already current. The limit of 10 minutes counts from the
    /// start of the test, so several calls share it. A step that the tutorial has already passed,
    /// and does not return to, ends in the message about a stuck player.
    /// </summary>
    void PlayUntil(string step)
    {
        while (Tutorial.currentStepKey != step)
        {
            Assert.True(Minute < 10, $"The player is stuck at {Tutorial.currentStepKey}; {Describe()}");
            Act();
        }
    }

    /// <summary>
    /// The step points at a button in the menu, but the menu is closed. If the step did not end, the player would stay locked.
    /// </summary>
    [Fact]
    public void A_tutorial_step_that_finds_nothing_to_point_at_ends_by_itself()
    {
        while (App.Scenes.Find<FullScreenStoryContainer>() != null)
            Act();
        // The argument is the step to leave. The tutorial thus enters the step after it without
        // the click that would have opened the menu.
        Tutorial.GoToNextStep("point_build_menu");
        Assert.Equal("point_menu_homes", Tutorial.currentStepKey);
        Pass(10);
        Assert.NotEqual("point_menu_homes", Tutorial.currentStepKey);
    }

    /// <summary>
    /// In about one third of the steps, the player does something random instead of following the tutorial. The same seed repeats the same
    /// run.
    /// </summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void The_tutorial_never_permanently_locks_a_player_who_ignores_it(int seed)
    {
        // The same generator chooses the actions, their coordinates and their durations. An
        // additional call to it, or a new entry in the list, therefore changes the run that
        // belongs to a seed.
        var random = new Random(seed);
        // Two of the seven entries touch a random point, which makes this twice as likely as any
        // other action. A restart happens in about one of 168 rounds: 1/3 for mischief, 1/7 for
        // its entry and 1/8 within it.
        Action[] mischief =
        [
            () => Touch(new Vector2(random.Next(1280), random.Next(720))),
            () => Touch(new Vector2(random.Next(1280), random.Next(720))),
            PressBack,
            () => Navigator.instance!.Pop(quick: false),
            () => PopupManager.instance!.RemoveLast(),
            () => Pass(random.Next(1, 10), 0.25),
            () =>
            {
                if (random.Next(8) == 0)
                    StartGame();
            },
        ];
        var (step, since) = ("", Minute);
        while (Player.level < 5 && Minute < 240)
        {
            // The measurement begins again when the step changes or the player is free, so only an
            // unbroken lock in one step counts. If it begins at minute 12, the check below fails
            // from minute 15 on.
            if (step != Tutorial.currentStepKey || !TrainingManager.IsLocked)
                (step, since) = (Tutorial.currentStepKey, Minute);
            Assert.True(Minute - since < 3, $"The player is locked in {step}; {Describe()}");
            if (random.Next(3) == 0)
                mischief[random.Next(mischief.Length)]();
            else
                Act();
        }
        output.WriteLine($"{Minute:0.0}  level {Player.level}, {Tutorial.currentStepKey}");
        Assert.True(Player.level >= 5, $"The player is stuck at {Tutorial.currentStepKey}, level {Player.level}; {Describe()}");
    }
}
