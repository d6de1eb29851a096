using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Players.Resource.Type;

namespace Pellorin.Hud;

/// <summary>What the player wins and spends, on its way. The script program shows stored items ten times over.</summary>
public class FlightTests : SessionTest
{
    static readonly Vector3 source = new(400, 300, 0);

    /// <summary>The icons that are under way, also those that wait for their turn.</summary>
    static List<FloatingItem> Icons => [.. GUIUtils.canvas!.SceneObject.GetAllInChildren<FloatingItem>(includeInactive: false)];

    static string Amount(FloatingItem icon) => string.Concat(icon.SceneObject.GetInChildren<Label>()!.Text
        .Select(letter => char.IsDigit(letter) ? char.GetNumericValue(letter).ToString() : letter.ToString()));

    void Play()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
    }

    /// <summary>The amount on each icon that sets off, and after how many hundredths of a second, to the nearest 5.</summary>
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
    public void FewItemsFlyOneByOneAndManyAsOne(Resource.Type type, int quantity, string departures)
    {
        Play();
        GUIAnimator.AchieveOneByOne(type, quantity, source, duration: 1, delay: 0.5f);
        Assert.Equal(departures.Trim(), string.Join(",", Departures(1)).Trim());
    }

    [Fact]
    public void WhatIsSpentFallsSideBySideOrOneKindAfterTheOther()
    {
        Play();
        GUIAnimator.ReduceOneByOne([new(nameof(money), 2), new(nameof(gem), 1)], source, duration: 0.9f);
        Assert.Equal([" at 0", " at 0", " at 15"], Departures(2));
        GUIAnimator.ReduceOneByOne([new(nameof(money), 4), new(nameof(gem), 10)], source, duration: 0.9f);
        Assert.Equal(["-4 at 0", "-10 at 30"], Departures(2));
        Assert.Empty(Icons);
    }

    /// <summary>A touch sends it on its way early, and only once.</summary>
    [Theory]
    [InlineData(false, 2.0)]
    [InlineData(true, 1.3)]
    public void ARewardShinesForASecondOrUntilItIsTouched(bool touched, double landed)
    {
        Play();
        List<double> arrivals = [];
        var start = App.Time;
        Player.instance!.GemGUIUpdate += (_, _) => arrivals.Add(App.Time - start);
        GUIAnimator.Reward(gem, 2, source, duration: 0.5f);
        Pass(0.8);
        if (touched)
            for (var i = 0; i < 2; i++)
                Icons.Single().Get<Button>()!.Click();
        Pass(4);
        Assert.Equal(landed, Assert.Single(arrivals), 0.1);
    }
}
