namespace Pellorin.Messaging;

public sealed class TribeMessagesTests
{
    const int Me = 1, Now = 1000;

    static readonly PlayerRecord[] players = [.. Enumerable.Range(0, 4).Select(id => new PlayerRecord { Id = id, Name = "p" + id })];

    /// <summary>
    /// Each message is "sender time text", "owner time asks id have/wanted" (with "!" once the owner has collected the items) or "donor
    /// time gives owner id have/wanted". Requests from before time 500 have expired.
    /// </summary>
    [Theory]
    [InlineData("2 900 hello, 2 910 [hello], 2 920 [hello", "2 hello, 2 [hello")]
    [InlineData("2 900 asks 7 0/5, 3 910 gives 2 7 1/5, 3 920 gives 2 7 2/5", "2 asks 2/5")]
    [InlineData("2 900 asks 7 0/5, 3 920 gives 2 7 2/5, 3 910 gives 2 7 1/5", "2 asks 2/5")] // The progress of a request never decreases.
    [InlineData("2 900 asks 7 0/5, 3 910 gives 2 7 5/5", "")] // A full request disappears.
    // Expired requests disappear, except the player's own requests with items to collect.
    [InlineData("2 100 asks 7 0/5, 1 100 asks 8 0/5, 1 110 asks 9 1/5", "1 asks 1/5")]
    [InlineData("1 900 asks 7 0/5, 2 910 gives 1 7 1/5, 2 920 gives 1 7 2/5, 2 930 gives 1 7 3/5", "1 asks 3/5, 2 Notification3")]
    [InlineData("1 900 asks 7 0/5, 2 910 gives 1 7 1/5, 2 970 gives 1 7 2/5, 2 980 gives 1 7 3/5",
        "1 asks 3/5, 2 Notification2, 2 Notification1")] // Donations are combined within one minute of the first one.
    [InlineData("1 900 asks 7 0/5, 2 910 gives 1 7 1/5, 3 911 hi, 2 912 gives 1 7 2/5",
        "1 asks 2/5, 2 Notification1, 3 hi, 2 Notification1")]
    [InlineData("1 900 asks 7 0/5, 2 910 gives 1 7 5/5", "1 asks 5/5, 2 Notification1")]
    [InlineData("1 900 asks 7 0/5, 2 910 gives 1 7 5/5, 1 920 asks 7 5/5!", "2 Notification1")]
    [InlineData("1 900 asks 7 5/5!, 2 910 gives 3 8 1/5", "")]
    public void Fold_combines_donations_with_their_requests(string messages, string rows)
    {
        var list = messages.Split(", ").Select(Read).ToList();
        for (var i = 0; i < 2; i++) // Combining the donations a second time must not change the result.
        {
            list = TribeMessages.CombineDonations(list, Me, request => request.CreatedAt + 500 - Now);
            Assert.Equal(rows, string.Join(", ", list.Select(Write)));
        }
    }

    static ChatMessageData Read(string text)
    {
        var words = text.Split(' ');
        var (sender, time) = (players[int.Parse(words[0])], int.Parse(words[1]));
        var message = new ChatMessageData(sender, "", time) { Id = text };
        if (words[2] is not ("asks" or "gives"))
        {
            message.Message = words[2];
            return message;
        }
        var owner = words[2] == "asks" ? sender : players[int.Parse(words[3])];
        var progress = words[^1].TrimEnd('!').Split('/');
        message.DonationRequest = new(601, int.Parse(progress[0]), int.Parse(progress[1]), words[2] == "asks" ? time : 900, owner)
        {
            Id = int.Parse(words[^2]), IsCollected = words[^1].EndsWith('!'),
        };
        return message;
    }

    static string Write(ChatMessageData message) => TribeMessages.IsRequest(message)
        ? $"{message.Player.Id} asks {message.DonationRequest!.CurrentValue}/{message.DonationRequest.MaxValue}"
        : $"{message.Player.Id} {message.Message}";
}
