/*
 * Plays a player who greets the tribe or joins a new one, and checks the chat messages with which
 * simulated members react. The tests call the server's endpoints, move the test clock past the
 * reactions' delays, and compare what was said with the texts of the game's content.
 */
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
        // Keeps only what others say from the list of answers, so that unrelated messages are not
        // counted.
        Server.Messages.Said += (_, message) =>
        {
            if (message.Player.Id != me && Server.Content.People.Answers["en_US"].Contains(message.Message))
                answers.Add(message);
        };
        // In a tribe of 20, this greets on 19 days, and 19 different members must then have
        // answered with 19 different texts.
        for (var day = 1; day < tribe.Members.Count; day++)
        {
            Server.Say(tribe, me, "Good morning!", Server.Now);
            Clock.Advance(TimeSpan.FromDays(1)); // Meanwhile, other messages appear in the chat, such as requests for items.
        }
        Assert.Equal(tribe.Members.Count - 1, answers.DistinctBy(answer => answer.Player.Id).Count());
        Assert.Equal(tribe.Members.Count - 1, answers.DistinctBy(answer => answer.Message).Count());
    }

    [Fact]
    public async Task A_tribe_member_welcomes_a_player_who_joins_and_repeats_no_other_tribe()
    {
        await Post<LoadData>("player/signup");
        var me = Server.Accounts.Single();
        me.Data.Language = "ja_JP";
        // The first join is complete before the second begins, because the operands are awaited
        // from left to right.
        Assert.NotEqual(await Join(3), await Join(4));

        async Task<string> Join(int tribe)
        {
            // Kicking himself makes the player leave his present tribe, on the second call the one
            // just joined.
            await Send("tribe/kick", Encoding.UTF8.GetBytes($"targetPlayerId={me.Id}"));
            await Send("tribe/joinrequest", Encoding.UTF8.GetBytes($"tribeId={tribe}"));
            Clock.Advance(TimeSpan.FromSeconds(SimulatedReactions.AgreementDelay + SimulatedReactions.WelcomeDelay));
            var welcome = Assert.Single(Server.Messages.Last(Tribes.TopicOf(Server.TribeOf(me.Id)!)),
                message => Server.Content.People.Welcomes["ja_JP"].Contains(message.Message));
            Assert.NotEqual(me.Id, welcome.Player.Id);
            return welcome.Message;
        }
    }
}
