/*
 * Runs whole game sessions and checks what the player would read on the counters while rewards,
 * costs, reloads and visits are in progress. A test begins with Play, changes the model through
 * Player, in many cases starts the matching icon flight through GUIAnimator, lets simulated time
 * pass and then reads labels or positions. The model and the flights are separate calls, so a
 * counter can lag behind Player until its icon lands. Counter looks its component up in the open
 * scenes at each call, which keeps the helpers usable after a reload has replaced the scene
 * objects.
 */
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Players.Player.ResourceUpdateEvent;
using static Pellorin.Players.Resource.Type;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Hud;

/// <summary>Tests the counters around the city. The player has 100 coins, 5 gems and a warehouse for 50 items.</summary>
public class CounterTests : SessionTest
{
    static Player Player => Player.instance!;

    /// <summary>
    /// With a multiplier of 1, the texts equal the stored amounts: 5 bricks and 12 ropes read as
    /// 17.
    /// </summary>
    protected override int ResourceCountMultiplier => 1;

    /// <summary>
    /// The capacity is set on the live player after loading has ended, not in the account. A reload
    /// therefore loses it, and the counter then reads 0 / 0.
    /// </summary>
    void Play(Action<LoadData>? change = null)
    {
        StartGame();
        change?.Invoke(Account.Player);
        PassUntil(() => Controller.loadingState == loaderKilled);
        Player.storageMaxCapacity = 50;
        Pass(0.2);
    }

    /// <summary>
    /// Inactive objects are included, because some tests ask for a counter while it is hidden.
    /// </summary>
    static T Counter<T>() where T : Component => App.Scenes.Find<T>(includeInactive: true)!;

    /// <summary>Returns the text of a counter, with Persian digits converted to 0-9.</summary>
    static string Text<T>() where T : Component => string.Concat(Counter<T>().SceneObject.Find("Value")!.Get<Label>()!.Text
        .Select(letter => char.IsDigit(letter) ? char.GetNumericValue(letter).ToString() : letter.ToString()));

    /// <summary>Returns each text that a counter shows during the given number of seconds, in order.</summary>
    List<string> CollectTexts<T>(double seconds) where T : Component
    {
        // The list starts with the text before any time passes. A text is added if it differs from
        // the last one, so a number that returns later is listed again. A text shown for less than
        // one step of 0.02 seconds can be missed.
        List<string> texts = [Text<T>()];
        for (var passed = 0.0; passed < seconds; passed += 0.02)
        {
            Pass(0.02);
            if (Text<T>() != texts[^1])
                texts.Add(Text<T>());
        }
        return texts;
    }

    /// <summary>
    /// The stock changes at once, while the counter follows when the icons of the second call
    /// arrive. Tests use this gap to spend, remove or reload in between.
    /// </summary>
    static void AddReward(Resource.Type type, int count)
    {
        Player.AddResource(new((int)type, count), Gift, "");
        GUIAnimator.AchieveOneByOne(type, count, new(400, 300, 0), duration: 0.8f);
    }

    [Fact]
    public void Counters_end_with_the_correct_numbers_after_simultaneous_rewards_and_costs()
    {
        Play();
        AddReward(money, 3);
        AddReward(money, 500);
        AddReward(gem, 2);
        AddReward(brick, 5);
        AddReward(rope, 12);
        // This is shorter than the flight of 0.8 seconds, so the cost begins while rewards are
        // still in the air. The sums are 100 + 3 + 500 - 40 = 563 coins, 5 + 2 = 7 gems and 5 + 12
        // = 17 items.
        Pass(0.7);
        Player.AddMoney(-40, OnUpgrade, "");
        GUIAnimator.ReduceOneByOne([new(nameof(money), 40)]);
        Pass(6);
        Assert.Equal(("563", "7", "17 / 50"), (Text<MoneyIndicator>(), Text<GemIndicator>(), Text<StorageIndicator>()));

        Player.AddPearl(-2, OnUpgrade, "");
        GUIAnimator.ReduceOneByOne([new(nameof(gem), 2)]);
        Pass(2);
        Assert.Equal("5", Text<GemIndicator>());

        Navigator.instance!.Push(Navigator.ScreenType.quest); // This page has its own counters.
        Assert.Equal(("563", "5"), (Text<ScreenMoneyIndicator>(), Text<ScreenGemIndicator>()));
    }

    [Fact]
    public void Counters_are_correct_after_a_reload_during_a_reward_animation()
    {
        Play();
        AddReward(money, 500);
        AddReward(brick, 5);
        Pass(0.3);
        var old = Controller;
        GameManager.instance!.Reload(newSession: true);
        // The old controller is in the state loaderKilled too, so the state alone would end this
        // wait too early.
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
        Pass(0.2);
        Assert.Equal(("100", "0 / 0"), (Text<MoneyIndicator>(), Text<StorageIndicator>()));
        AddReward(money, 1);
        Pass(3);
        Assert.Equal("101", Text<MoneyIndicator>());
    }

    [Fact]
    public void Warehouse_counter_slides_in_and_counts_a_few_new_items_one_by_one()
    {
        Play();
        var counter = Counter<StorageIndicator>();
        var hidden = counter.Transform.Position.Y;
        AddReward(brick, 3);
        Assert.Equal(["0 / 50", "1 / 50", "2 / 50", "3 / 50"], CollectTexts<StorageIndicator>(2));
        Assert.Equal(counter.visiblePositionRect.Position.Y, counter.Transform.Position.Y, 0.5f);
        AddReward(brick, 20);
        Pass(1);
        // The stock goes from 3 to 23 and back to 21 before the counter has changed, so the text
        // jumps straight from 3 to 21. The 6 seconds below also cover the time until the counter
        // has slid out.
        Player.RemoveResource(new((int)brick, 2), Gift, "");
        Assert.Equal(["3 / 50", "21 / 50"], CollectTexts<StorageIndicator>(6));
        Assert.Equal(hidden, counter.Transform.Position.Y);
        AddReward(brick, 1);
        Pass(1.5);
        Assert.Equal(counter.visiblePositionRect.Position.Y, counter.Transform.Position.Y, 0.5f);
    }

    [Fact]
    public void Warehouse_counter_leaves_the_window_even_if_the_window_grows_meanwhile()
    {
        Play();
        AddReward(brick, 1);
        Pass(3.5); // The counter has started to slide out.
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (1280, 1000);
        Pass(1);
        Assert.True(Counter<StorageIndicator>().SceneObject.Box.WorldRectangle.Bottom >= 1000);
    }

    [Fact]
    public void Warehouse_counter_shows_the_new_capacity_when_the_reward_of_an_upgrade_flies_to_it()
    {
        Play();
        // The capacity is raised here, to 50 + 20 = 70. The reward below is just the animation and
        // must not add the 20 again.
        Player.storageMaxCapacity += 20;
        GUIAnimator.Reward(storage, 20, Vector3.Zero, duration: 1);
        Pass(3);
        var counter = Counter<StorageIndicator>();
        Assert.Equal("0 / 70", Text<StorageIndicator>());
        Assert.Equal(counter.visiblePositionRect.Position.Y, counter.Transform.Position.Y, 0.5f);
    }

    [Fact]
    public void A_counter_appears_at_its_level_once_the_level_up_was_celebrated()
    {
        Rules.Formulas.RemoveAll(formula => formula.Name.StartsWith("get_indicator_"));
        Rules.Formula("get_indicator_show_level", If(Var("t").Is(nameof(PopulationIndicator)), Return(2)), Return(1));
        Rules.Formula("get_indicator_hide_level", Return(3));
        Play();
        List<bool> shown = [];
        // Each level is sampled before and after the end of its celebration. Level 2 gives false,
        // true and level 3 gives true, false, so both showing and hiding wait for
        // RaiseLevelupEnds.
        foreach (var level in (int[])[1, 2, 3])
        {
            Player.level = level;
            shown.Add(Counter<PopulationIndicator>().SceneObject.Active);
            TrainingManager.instance!.RaiseLevelupEnds();
            shown.Add(Counter<PopulationIndicator>().SceneObject.Active);
        }
        Assert.Equal([false, false, false, true, true, false], shown);
    }

    [Fact]
    public void Visiting_another_city_replaces_the_rank_counter_by_the_owner_panel()
    {
        Play();
        Assert.Equal((true, false), (Counter<RankIndicator>().IsActive, Counter<CityOwnerPanel>().IsActive));
        var old = Controller;
        GameManager.instance!.VisitMap("Sahar", flushEvents: false);
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
        Assert.Equal((false, true), (Counter<RankIndicator>().IsActive, Counter<CityOwnerPanel>().IsActive));
    }

    [Fact]
    public void Only_an_improved_rank_shows_the_number_of_ranks_gained()
    {
        Play();
        Player.rank = 20;
        Pass(3);
        var gained = Counter<RankIndicator>().SceneObject.Find("Gained")!;
        Player.rank = 18;
        Pass(0.5);
        // Two improvements in quick succession add up: 20 - 15 = 5, not 18 - 15 = 3. The label is
        // compared without conversion, hence the Arabic digit five in the expected text.
        Player.rank = 15;
        Pass(1.1);
        Assert.Equal(("15", true, "+\u0665"), (Text<RankIndicator>(), gained.Active, gained.Get<Label>()!.Text));
        var (counter, number) = (Counter<RankIndicator>().SceneObject.Box.WorldRectangle, gained.Box.WorldRectangle);
        Assert.True(number.Right <= counter.Left || number.Left >= counter.Right, "The number is not beside the counter.");
        Pass(1);
        Player.rank = 30;
        Pass(1.1);
        Assert.Equal(("30", false), (Text<RankIndicator>(), gained.Active));
    }

    /// <summary>
    /// The token badge wins over the others, even if nothing is available. Without it, 4 available
    /// show New until the seen preference is 1, and Available from then on.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, "")]
    [InlineData(4, 0, 0, "New")]
    [InlineData(4, 1, 0, "Available")]
    [InlineData(4, 1, 1, "NewToken")]
    [InlineData(0, 1, 1, "NewToken")]
    public void Build_menu_button_shows_at_most_one_badge(int available, int seen, int newToken, string badge)
    {
        Play();
        UserPrefs.SetInt(UserPrefs.prefKey.new_badge, seen);
        UserPrefs.SetInt(UserPrefs.prefKey.new_badge_token_building, newToken);
        var menu = MenuData.instance;
        // Entry 5 has a count of 9, yet the first row expects no badge, so this entry must not
        // count.
        menu.Clear();
        (menu[0], menu[3], menu[5]) = (new(0) { numAvailables = available }, new(3) { numAvailables = -1 }, new(5) { numAvailables = 9 });
        menu.AddElement(3);
        var shown = Counter<MenuButton>().SceneObject.Children.Where(child => child.Active);
        Assert.Equal(badge, string.Join(" ", shown.Select(child => child.Name)));
    }

    [Fact]
    public void Gem_counter_pulses_and_is_disabled_while_a_purchase_is_pending()
    {
        Play();
        var gems = Counter<GemIndicator>();
        var group = gems.Get<CanvasGroup>()!;
        gems.waiting = true;
        Pass(0.5);
        Assert.True(group is { Interactable: false, Alpha: > 0.1f and < 0.9f });
        gems.waiting = false;
        Pass(0.5);
        // Alpha must be back at exactly 1, not where the pulse stopped.
        Assert.Equal((true, 1), (group.Interactable, group.Alpha));
    }
}
