using static Pellorin.Messaging.TribeChatController;

namespace Pellorin.Messaging;

/// <summary>Combines the messages of a tribe's chat into readable rows.</summary>
/// <remarks>
/// Each open request for items has one row. Another row counts the donations of a member to the player. The server sends each donation as a
/// separate message, which contains the request as it was at that time.
/// </remarks>
static class TribeMessages
{
    const string Counter = "Notification";

    /// <summary>
    /// The chat combines a member's donations in one row if they follow within this number of seconds after the first one.
    /// </summary>
    const int notificationComboTimeLimit = 60;

    /// <summary>Combines requests for items, and the donations for them, into the rows of the tribe chat.</summary>
    /// <remarks>Requests that are finished are removed.</remarks>
    /// <param name="messages">The messages, oldest first. The rows that an earlier call returned may be among them.</param>
    /// <param name="playerId">The id of the player who reads the chat.</param>
    /// <param name="remainingTime">Returns for how many more seconds a request can be fulfilled.</param>
    public static List<ChatMessageData> CombineDonations(List<ChatMessageData> messages, long playerId,
        Func<DonationRequest, int> remainingTime)
    {
        var folded = new List<ChatMessageData>();
        foreach (var message in messages)
            if (message.DonationRequest is not { } request)
            {
                if (GetMessageType(message) != ChatMessageType.none)
                    folded.Add(message);
            }
            else if (IsRequest(message))
                AddRequest(folded, message);
            else
                AddDonation(folded, message, playerId, isOpen: !request.IsCollected
                    && (request.Owner.Id == playerId || request.CurrentValue < request.MaxValue && remainingTime(request) > 0));
        folded.RemoveAll(message => message.DonationRequest is { } request && (request.IsCollected
            || IsRequest(message) && IsOver(request, isOwn: request.Owner.Id == playerId, remainingTime(request))));
        return folded;
    }

    /// <summary>Whether the given message of the tribe chat is a request for items.</summary>
    /// <remarks>A donation contains the same request, but its sender is not the member who has asked.</remarks>
    public static bool IsRequest(ChatMessageData message) => message.DonationRequest?.Owner.Id == message.Player.Id;

    public static int FindRequest(List<ChatMessageData> messages, DonationRequest request) =>
        messages.FindIndex(message => IsRequest(message) && message.DonationRequest!.Id == request.Id);

    /// <summary>Returns how many donations a row of the tribe chat combines.</summary>
    public static int GetDonationCount(ChatMessageData message) =>
        message.Message.StartsWith(Counter) && int.TryParse(message.Message[Counter.Length..], out var count) ? count : 1;

    public static bool IsDonationNotice(ChatMessageData message) => message.DonationRequest != null && message.Message.Contains(Counter);

    /// <summary>Whether a request for items is finished and must disappear from the tribe chat.</summary>
    /// <remarks>
    /// A request is finished when its time is over or all items were donated. The player's own request remains until the player has
    /// collected the donations.
    /// </remarks>
    static bool IsOver(DonationRequest request, bool isOwn, int remainingTime) => isOwn
        ? remainingTime <= 0 && request.CurrentValue <= 0
        : remainingTime <= 0 || request.CurrentValue >= request.MaxValue;

    static void AddRequest(List<ChatMessageData> folded, ChatMessageData message)
    {
        var request = message.DonationRequest!;
        var index = FindRequest(folded, request);
        if (index < 0)
        {
            if (!request.IsCollected)
                folded.Add(message);
        }
        else if (request.IsCollected)
            (folded[index].DonationRequest!.IsCollected, folded[index].DonationRequest!.CollectedAt) = (true, request.CollectedAt);
    }

    static void AddDonation(List<ChatMessageData> folded, ChatMessageData message, long playerId, bool isOpen)
    {
        var request = message.DonationRequest!;
        var index = FindRequest(folded, request);
        if (!isOpen)
        {
            if (index >= 0)
                folded.RemoveAt(index);
            return;
        }
        if (index >= 0 && folded[index].DonationRequest!.CurrentValue < request.CurrentValue)
            folded[index].DonationRequest!.CurrentValue = request.CurrentValue;
        if (request.Owner.Id == playerId)
            CreateOrUpdateDonationNotification(folded, message);
    }

    static void CreateOrUpdateDonationNotification(List<ChatMessageData> folded, ChatMessageData message)
    {
        if (folded.LastOrDefault() is { } last && IsDonationNotice(last) && last.Player.Id == message.Player.Id
            && last.DonationRequest!.Id == message.DonationRequest!.Id
            && message.Timestamp - last.Timestamp <= notificationComboTimeLimit)
        {
            last.Message = Counter + (GetDonationCount(last) + GetDonationCount(message));
            last.DonationRequest.CurrentValue = message.DonationRequest.CurrentValue;
            return;
        }
        if (!IsDonationNotice(message))
            message.Message = Counter + 1;
        folded.Add(message);
    }
}
