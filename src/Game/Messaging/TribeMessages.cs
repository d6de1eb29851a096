using static Pellorin.Messaging.TribeChatController;

namespace Pellorin.Messaging;

/// <summary>
/// Makes a tribe's chat readable. Each donation comes as a message of its own, with the request as it was then; what people
/// want to see is one row for each open request, and one that counts what a friend gave to the player.
/// </summary>
static class TribeMessages
{
    const string Counter = "Notification";

    /// <summary>Seconds within which a friend's next gift counts in the same row.</summary>
    const int notificationComboTimeLimit = 60;

    /// <param name="messages">As they came, with what an earlier call made of them.</param>
    /// <param name="playerId">Who reads.</param>
    /// <param name="remainingTime">Of a request, in seconds.</param>
    public static List<ChatMessageData> Fold(List<ChatMessageData> messages, long playerId, Func<DonationRequest, int> remainingTime)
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

    /// <summary>Who asks also sends; a donation is sent by who gives.</summary>
    public static bool IsRequest(ChatMessageData message) => message.DonationRequest?.Owner.Id == message.Player.Id;

    public static int FindRequest(List<ChatMessageData> messages, DonationRequest request) =>
        messages.FindIndex(message => IsRequest(message) && message.DonationRequest!.Id == request.Id);

    /// <summary>How many gifts a counting row stands for.</summary>
    public static int CountOf(ChatMessageData message) =>
        message.Message.StartsWith(Counter) && int.TryParse(message.Message[Counter.Length..], out var count) ? count : 1;

    public static bool IsCounter(ChatMessageData message) => message.DonationRequest != null && message.Message.Contains(Counter);

    /// <summary>What was given to the player waits for him, also when the time is over.</summary>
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
        if (folded.LastOrDefault() is { } last && IsCounter(last) && last.Player.Id == message.Player.Id
            && last.DonationRequest!.Id == message.DonationRequest!.Id
            && message.Timestamp - last.Timestamp <= notificationComboTimeLimit)
        {
            last.Message = Counter + (CountOf(last) + CountOf(message));
            last.DonationRequest.CurrentValue = message.DonationRequest.CurrentValue;
            return;
        }
        if (!IsCounter(message))
            message.Message = Counter + 1;
        folded.Add(message);
    }
}
