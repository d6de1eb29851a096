using static Pellorin.Core.ServerMessageManager.MessageType;
using static Pellorin.Players.Resource.Type;

namespace Pellorin.EndToEnd;

/// <summary>A letter brings a token, and the token a trophy that stands in the city.</summary>
public sealed class TrophyTests : SocialLifeTest
{
    static readonly Resource.Type[] tokens = [likeRewardToken, rank1RewardToken, rank500RewardToken];

    LoadData Me => Server.Accounts[0].Player;

    static IEnumerable<string> Letters => InboxIndicator.instance!.messages!.Where(letter => letter.Icon.EndsWith("RewardToken")).Select(letter => letter.Body);

    [Fact]
    public void AGoodPlaceAtTheEndOfTheWeekWinsATrophy()
    {
        var beginner = Register("Beginner");
        beginner.Player.Level = 1;
        foreach (var person in Server.Content.People.All.Skip(Me.LikesReceivedTotal).Take(14)) // the others like his city already
            Server.AddTie(Tie.Kinds.like, person.Id, (int)Me.Id, Server.Now);
        PassWeek();
        Assert.Equal(["inbox_most_liked", "rank500Reward_info"], Letters);
        Assert.Null(beginner.Data.Inbox);

        Open(Navigator.ScreenType.inbox);
        while (Letters.Any())
            Answer(MESSAGE_EVENT_RESOURCE_PACKAGE, "");
        StartGame(); // before the server has heard of it
        Assert.All(tokens, token => Assert.Equal((1, 1), (Player.storage.Count(token), Me.Storage[(int)token])));
        Open(Navigator.ScreenType.menu);
        Click("cate_5");
        Click("cate_5_4");
        Click("likeRewardToken"); // which it costs
        Screen<ConstructionScreen>().CloseAndConstruct();
        Pass(0.5);
        StartGame();
        Assert.Equal(Building.State.normal, SceneManager.instance!.mapElements.Get<Decorative>(MapElement.Type.likeReward)!.state);
        Assert.Equal((0, 0), (Player.storage.Count(likeRewardToken), Me.Storage[(int)likeRewardToken]));

        PassWeek(); // in which nobody likes it
        Assert.Equal(["rank100Reward_info"], Letters);
    }

    [Fact]
    public void SoDoesTheLastAchievement()
    {
        var steps = Server.Accounts[0].Ask("achievements", "achievement").AsMap!.Values.Select(step => step.AsMap!["type"].AsString)
            .Where(step => !step.StartsWith("achievement_rate")).ToList();
        Collect(steps[..^1]);
        Assert.Empty(Letters);
        Collect([steps[^1], steps[^1]]);
        Assert.Equal(["allAchievementsReward_info"], Letters);

        void Collect(List<string> collected)
        {
            foreach (var step in collected)
                Do("OnAchievementRewardCollect", 1, ("type", step[..^2]), ("phase", step[^1..]));
            Pass(0.5);
            StartGame();
            Pass(3);
        }
    }

    /// <summary>It ends while nobody plays.</summary>
    void PassWeek()
    {
        Server.World.Acts.RemoveAll(act => act.Name is "enroll" or "openRace"); // a week of races would be made up for
        Server.Dispose();
        Clock.Advance(TimeSpan.FromDays(7));
        StartServer();
        StartGame();
        Pass(3);
    }
}
