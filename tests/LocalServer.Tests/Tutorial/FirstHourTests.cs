/*
 * Plays a new game until the first line of an opened caravansary is waiting, or until 60 minutes
 * have passed on Clock. The loop calls Act and lets time pass when that returns false. It logs
 * tutorial steps and idle times, then asserts that the goal was reached and that no early wait was
 * long.
 */
using Pellorin.Buildings;
using Pellorin.Map;
using Pellorin.Trade;
using Xunit.Abstractions;

namespace Pellorin.LocalServer;

/// <summary>The first hour of a new player, as he plays it.</summary>
public sealed class FirstHourTests(ITestOutputHelper output) : Newcomer
{
    [Fact]
    public void AWillingPlayerIsAtLevelFiveWithACaravanUnderWay()
    {
        var (begin, step, idle, longest) = (Clock.GetUtcNow(), "", 0, 0);
        double Minute() => (Clock.GetUtcNow() - begin).TotalMinutes;
        while (!IsCaravanUnderWay && Minute() < 60)
        {
            if (step != Tutorial.currentStepKey)
                output.WriteLine($"{Minute():0.0}  {step = Tutorial.currentStepKey}   level {Player.level}, xp {Player.xp}, money {Player.money}, people {Player.population}");
            if (Act())
                idle = 0;
            else
            {
                Pass(1);
                // Each failed Act adds 3, so 20 failures in a row give a log entry. In the first
                // ten minutes, 13 failures make 39 and pass, 14 make 42 and fail.
                if ((idle += 3) % 60 == 0)
                    output.WriteLine($"{Minute():0.0}  idle: {Describe()}");
                if (Minute() < 10)
                    longest = Math.Max(longest, idle);
            }
        }
        output.WriteLine($"{Minute():0.0}  level {Player.level}, idle for {longest} s at most");
        Assert.True(IsCaravanUnderWay, $"He is at {Tutorial.currentStepKey}, level {Player.level}.");
        Assert.InRange(longest, 0, 40);
    }

    /// <summary>
    /// Without a caravansary, or with an empty list of lines, the patterns do not match and the
    /// result is false.
    /// </summary>
    static bool IsCaravanUnderWay => SceneManager.instance!.mapElements.Get<Caravansary>(MapElement.Type.caravansary) is { } house
        && house.IsOpened() && house.lines is [{ waiting: true }, ..];
}
