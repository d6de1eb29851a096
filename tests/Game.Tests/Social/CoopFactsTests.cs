/*
 * Turns a string of fact names into a CoopFacts and checks both the state and the time left that
 * it gives. The times are fixed numbers, so Next - Now is 8000 and End - Now is 500.
 */
using static Pellorin.Social.CoopManager.CoopState;

namespace Pellorin.Social;

public sealed class CoopFactsTests
{
    const int Now = 1000, End = 1500, Next = 9000;

    /// <summary>The first fact that applies decides, in the order reward, tribe, closing, race, switched, enrolled.</summary>
    [Theory]
    [InlineData("reward tribe closing race switched enrolled", CollectReward, Next - Now)]
    [InlineData("reward", CollectReward, 0)]
    [InlineData("race closing enrolled", noTribe, 0)]
    [InlineData("tribe closing race enrolled", WaitingForCollectReward, Next - Now)]
    [InlineData("tribe race switched enrolled", WaitingForNextCoopEvent, Next - Now)]
    [InlineData("tribe race enrolled", DuringTheEvent, End - Now)]
    [InlineData("tribe enrolled", WaitingForStart, Next - Now)]
    [InlineData("tribe switched", NotEnrolled, Next - Now)]
    public void The_state_of_the_ship_race_follows_from_a_few_facts(string facts, CoopManager.CoopState state, int timeLeft)
    {
        bool Is(string fact) => facts.Split(' ').Contains(fact);
        var all = new CoopFacts(Is("reward"), Is("tribe"), Is("closing"), Is("race") ? 7 : 0, Is("switched"),
            Is("enrolled") ? 1 : 0, End, Next);
        // A missing state throws here. The time left depends on more than the state: CollectReward
        // gives 8000 with all facts, but 0 with the reward alone.
        Assert.Equal((state, timeLeft), (all.State!.Value, all.GetTimeLeft(state, Now)));
    }
}
