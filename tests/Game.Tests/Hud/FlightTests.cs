using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Players.Resource.Type;

namespace Pellorin.Hud;

/// <summary>
/// Tests the icons that fly to and from the counters when the player wins or spends something. The script program of these tests makes the
/// game show each stored item as 10.
/// </summary>
public class FlightTests : SessionTest
{
    static readonly Vector3 source = new(400, 300, 0);

    /// <summary>The icons that are flying or waiting to start.</summary>
    static List<FloatingItem> Icons => [.. GUIUtils.canvas!.SceneObject.GetAllInChildren<FloatingItem>(includeInactive: false)];

    static string Amount(FloatingItem icon) => string.Concat(icon.SceneObject.GetInChildren<Label>()!.Text
        .Select(letter => char.IsDigit(letter) ? char.GetNumericValue(letter).ToString() : letter.ToString()));

    void Play()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
    }

    /// <summary>Returns the amount on each icon that starts to move, and its start time in hundredths of a second, rounded to 5.</summary>
    List<string> Departures(double seconds)
    {
        var places = Icons.ToDictionary(icon => icon, icon => icon.Transform.Position);
        List<string> found = [];
        for (var i = 0; i < seconds * 100; i++)
        {
            Pass(0.01, 0.01);
            foreach (var (icon, place) in places.ToList())
                if (icon.Transform.Position != place)
                {
                    found.Add($"{Amount(icon)} at {(i + 3) / 5 * 5}");
                    places.Remove(icon);
                }
        }
        return found;
    }

    [Theory]
    [InlineData(money, 3, " at 50, at 65, at 80")]
    [InlineData(money, 12, "+12 at 50")]
    [InlineData(carrot, 1, "+10 at 50")]
    [InlineData(money, 0, "")]
    public void A_few_won_items_fly_one_by_one_and_many_as_one_icon(Resource.Type type, int quantity, string departures)
    {
        Play();
        GUIAnimator.AchieveOneByOne(type, quantity, source, duration: 1, delay: 0.5f);
        Assert.Equal(departures.Trim(), string.Join(",", Departures(1)).Trim());
    }

    [Fact]
    public void Small_costs_of_two_types_fall_together_and_large_costs_one_after_the_other()
    {
        Play();
        GUIAnimator.ReduceOneByOne([new(nameof(money), 2), new(nameof(gem), 1)], source, duration: 0.9f);
        Assert.Equal([" at 0", " at 0", " at 15"], Departures(2));
        GUIAnimator.ReduceOneByOne([new(nameof(money), 4), new(nameof(gem), 10)], source, duration: 0.9f);
        Assert.Equal(["-4 at 0", "-10 at 30"], Departures(2));
        Assert.Empty(Icons);
    }

    /// <summary>An open page covers the counters of the city, and has its own.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Coins_fly_to_the_counter_that_the_player_sees(bool isPageClosed)
    {
        Play();
        var page = Navigator.instance!.Push(Navigator.ScreenType.quest)!;
        Pass(1);
        GUIAnimator.AchieveOneByOne(money, 50, source, duration: 1);
        if (isPageClosed)
            Navigator.instance.Pop(quick: false);
        AssertLandsOn(isPageClosed ? GUIUtils.GetIndicator(money)! : page.SceneObject.GetInChildren<ScreenMoneyIndicator>()!);
    }

    [Fact]
    public void Goods_of_a_caravan_fly_to_the_warehouse_counter_of_the_caravansary()
    {
        Play();
        var page = Navigator.instance!.Push(Navigator.ScreenType.caravansary)!;
        Pass(1);
        GUIAnimator.Achieve(brick, 1, source, duration: 1.5f);
        AssertLandsOn(page.SceneObject.GetInChildren<CaravansaryStorageIndicator>()!);
    }

    [Fact]
    public void Won_items_without_a_destination_rise_and_fade_where_they_are()
    {
        Play();
        GUIAnimator.Achieve(brick, 1, source, duration: 1, hasDestination: false);
        var icon = Icons.Single();
        Pass(0.4);
        Assert.Equal(source.X, icon.Transform.Position.X, 0.01f);
        Pass(0.2);
        Assert.Empty(Icons);
    }

    [Fact]
    public void Goods_that_drop_into_a_page_disappear_when_it_closes()
    {
        Play();
        Navigator.instance!.Push(Navigator.ScreenType.caravansary);
        Pass(1);
        GUIAnimator.ReduceOneByOne([new(nameof(brick), 3)], source);
        Pass(0.1);
        Assert.Single(Icons);
        Navigator.instance.Pop(quick: false);
        Assert.Empty(Icons);
    }

    /// <summary>Waits until the only flying icon has arrived, and checks that it has reached the middle of the given counter's icon.</summary>
    void AssertLandsOn(Indicator counter)
    {
        var end = source;
        for (; Icons is [var item]; Pass(0.01, 0.01))
            end = item.Transform.Position;
        Assert.InRange(Vector2.Distance(new(end.X, end.Y), counter.iconImage.Box.WorldRectangle.Middle), 0, 15);
    }

    [Theory]
    [InlineData(false, 2.0)]
    [InlineData(true, 1.3)]
    public void A_reward_flies_to_its_counter_after_a_second_or_when_it_is_clicked(bool touched, double landed)
    {
        Play();
        List<double> arrivals = [];
        var start = App.Time;
        Player.instance!.GemGUIUpdate += (_, _) => arrivals.Add(App.Time - start);
        GUIAnimator.Reward(gem, 2, source, duration: 0.5f);
        Pass(0.8);
        // The reward is clicked twice. The second click must have no effect.
        if (touched)
            for (var i = 0; i < 2; i++)
                Icons.Single().Get<Button>()!.Click();
        Pass(4);
        Assert.Equal(landed, Assert.Single(arrivals), 0.1);
    }
}
