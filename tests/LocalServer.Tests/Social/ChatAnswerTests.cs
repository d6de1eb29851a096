namespace Pellorin.LocalServer;

/// <summary>Tests the answers of simulated tribe members to the player's chat messages.</summary>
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
}
