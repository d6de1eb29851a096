using static Pellorin.Core.ServerMessageManager.MessageType;
using static Pellorin.Players.Resource.Type;

namespace Pellorin.EndToEnd;

/// <summary>Tests trophies. A message in the inbox contains a token, and the player exchanges the token for a trophy in the city.</summary>
public sealed class TrophyTests : SocialTest
{
    static readonly Resource.Type[] tokens = [likeRewardToken, rank1RewardToken, rank500RewardToken];

    LoadData Me => Server.Accounts[0].Player;

    static IEnumerable<string> Letters =>
        InboxIndicator.instance!.messages!.Where(letter => letter.Icon.EndsWith("RewardToken")).Select(letter => letter.Body);

    [Fact]
    public void A_good_rank_at_the_end_of_the_week_wins_a_trophy()
    {
        var beginner = Register("Beginner");
        beginner.Player.Level = 1;
        // All other simulated players already like the player's city.
        foreach (var person in Server.Content.People.All.Skip(Me.LikesReceivedTotal).Take(14))
            Server.AddTie(Tie.Kinds.like, person.Id, (int)Me.Id, Server.Now);
        PassWeek();
        Assert.Equal(["inbox_most_liked", "rank500Reward_info"], Letters);
        Assert.Null(beginner.Data.Inbox);

        Open(Navigator.ScreenType.inbox);
        while (Letters.Any())
            Answer(MESSAGE_EVENT_RESOURCE_PACKAGE, "");
        StartGame(); // The game restarts before it has sent its events to the server.
        Assert.All(tokens, token => Assert.Equal((1, 1), (Player.storage.Count(token), Me.Storage[(int)token])));
        Open(Navigator.ScreenType.menu);
        Click("cate_5");
        Click("cate_5_4");
        Click("likeRewardToken"); // The trophy costs this token.
        Screen<ConstructionScreen>().CloseAndConstruct();
        Pass(0.5);
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT); // Without another token, the game does not offer another trophy.
        StartGame();
        Assert.Equal(Building.State.normal, SceneManager.instance!.mapElements.Get<Decorative>(MapElement.Type.likeReward)!.state);
        Assert.Equal((0, 0), (Player.storage.Count(likeRewardToken), Me.Storage[(int)likeRewardToken]));

        var trophy = SceneManager.instance.mapElements.Get<Decorative>(MapElement.Type.likeReward)!;
        CameraPan.instance!.MovetoImmediate(trophy.Transform.Position, Vector2.Zero);
        Pass(1);
        Hold(trophy);
        Click("send_to_inbox");
        Click("accept");
        Pass(3); // The game sends other actions up to 30 seconds later.
        Assert.Equal((0, "likeReward_info"), (Player.storage.Count(likeRewardToken), Assert.Single(Letters)));
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_RESOURCE_PACKAGE, "");
        Assert.Equal(1, Player.storage.Count(likeRewardToken));

        PassWeek(); // In this week, no player likes the city.
        Assert.Equal(["rank100Reward_info"], Letters);
    }

    [Fact]
    public void Collecting_the_last_achievement_wins_a_trophy()
    {
        var steps = Server.Accounts[0].Ask("achievements", "achievement").AsMap!.Values.Select(step => step.AsMap!["type"].AsString)
            .Where(step => !step.StartsWith("achievement_rate")).ToList();
        Collect(steps[..^1]);
        Assert.Empty(Letters);
        Collect([steps[^1], steps[^1]]);
        Assert.Equal(["allAchievementsReward_info"], Letters);

        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_RESOURCE_PACKAGE, "");
        Open(Navigator.ScreenType.menu);
        Click("cate_5");
        Click("cate_5_4");
        App.Scenes.Find<MenuBuildingItemRenderer>()!.SceneObject.GetInParents<ScrollView>()!.VerticalPosition = 0; // It is the last one.
        Pass(0.1);
        Click("allAchievementsRewardToken");
        Screen<ConstructionScreen>();

        void Collect(List<string> collected)
        {
            foreach (var step in collected)
                Do("OnAchievementRewardCollect", 1, ("type", step[..^2]), ("phase", step[^1..]));
            Pass(0.5);
            StartGame();
            Pass(3);
        }
    }

    /// <summary>Ends the week while neither the game nor the server is running.</summary>
    void PassWeek()
    {
        // Otherwise the server would make up for a whole week of races when it starts.
        Server.World.Acts.RemoveAll(act => act.Name is "enroll" or "openRace");
        Server.Dispose();
        Clock.Advance(TimeSpan.FromDays(7));
        StartServer();
        StartGame();
        Pass(3);
    }
}
