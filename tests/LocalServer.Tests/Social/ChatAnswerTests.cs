using System.Text;

namespace Pellorin.LocalServer;

/// <summary>Tests what simulated tribe members write to the player in the chat.</summary>
public sealed class ChatAnswerTests : ServerTest
{
    [Fact]
    public async Task A_greeting_each_morning_is_answered_by_another_member_in_other_words()
    {
        await Post<LoadData>("player/signup");
        var me = Server.Accounts.Single().Id;
        var tribe = Server.TribeOf(me)!;
        List<ChatMessageData> answers = [];
        Server.Messages.Said += (_, message) =>
        {
            if (message.Player.Id != me && Server.Content.People.Answers["en_US"].Contains(message.Message))
                answers.Add(message);
        };
        for (var day = 1; day < tribe.Members.Count; day++)
        {
            Server.Say(tribe, me, "Good morning!", Server.Now);
            Clock.Advance(TimeSpan.FromDays(1)); // Meanwhile, the chat also gets notices about the race and requests for items.
        }
        Assert.Equal(tribe.Members.Count - 1, answers.DistinctBy(answer => answer.Player.Id).Count());
        Assert.Equal(tribe.Members.Count - 1, answers.DistinctBy(answer => answer.Message).Count());
    }

    [Fact]
    public async Task A_tribe_member_welcomes_players_who_can_use_the_chat_from_now_on()
    {
        await Post<LoadData>("player/signup"); // The player is already a member of the first tribe.
        var me = Server.Accounts.Single();
        me.Data.Language = "ja_JP";
        (me.Player.Level, me.Player.Xp) = (3, 300); // Enough experience for level 5. The chat needs level 4.
        Do("OnTrainingProceed", ("step", ""));
        await SendEvents();
        AssertWelcomed();

        await Send("tribe/kick", Encoding.UTF8.GetBytes($"targetPlayerId={me.Id}"));
        await Send("tribe/joinrequest", "tribeId=3"u8.ToArray());
        Clock.Advance(TimeSpan.FromSeconds(SimulatedReactions.AgreementDelay));
        AssertWelcomed();

        void AssertWelcomed()
        {
            Clock.Advance(TimeSpan.FromSeconds(SimulatedReactions.WelcomeDelay));
            var welcome = Assert.Single(Server.Messages.Last(Tribes.TopicOf(Server.TribeOf(me.Id)!)),
                message => Server.Content.People.Welcomes["ja_JP"].Contains(message.Message));
            Assert.NotEqual(me.Id, welcome.Player.Id);
        }
    }
}
