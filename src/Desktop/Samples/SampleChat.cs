/*
 * Feeds made-up messages to the chat controller as if they had been received, opens the tribe
 * screen, and then sends one more message through SendChatMessage.
 */
namespace Pellorin.Desktop;

/// <summary>
/// Opens the tribe screen with chat messages, a notice, and requests for items, in Latin and in Persian letters. One message is still being
/// sent.
/// </summary>
static class SampleChat
{
    public static void Open()
    {
        var chat = TribeChatController.instance!;
        var topic = chat.GetChatTopic();
        var now = TimeManagerCore.UtcNowTimestamp;
        PlayerRecord sahar = new(101, "Sahar") { Level = 14 }, nilufar = new(103, "نیلوفر") { Level = 13, TribeRole = 1 };
        PlayerRecord me = new((int)Player.instance!.id, Player.instance.playerName) { Level = 12 };
        // The Id is derived from ago, so two messages must not have the same age. The age is
        // subtracted from now, which makes 5000 the oldest message.
        void Say(PlayerRecord sender, string text, int ago, DonationRequest? request = null) => chat.OnChatMessageReceived(new(
            new(sender, text, now - ago) { Id = $"sample{ago}", DonationRequest = request }, topic));

        Say(nilufar, "[TRIBE_CHANGE_NOTIFICATION]", 5000);
        Say(sahar, "Hello! Who has carrots? My rabbits ate all of mine, and the fox looks at me in a way that I do not like.", 4000);
        Say(nilufar, "سلام! من carrot دارم، 12 تا. همین حالا می فرستم.", 3000);
        Say(me, "", 900, new(601, 2, 10, now - 900, me) { Id = 91 });
        // This repeats request 91 with 3 in place of 2, so the chat has to handle a second message
        // about the same request.
        Say(nilufar, "", 800, new(601, 3, 10, now - 900, me) { Id = 91 });
        Say(sahar, "", 700, new(604, 1, 5, now - 700, sahar) { Id = 92 });
        Say(me, "مرسی نیلوفر!", 500);
        Navigator.instance!.Push(Navigator.ScreenType.tribe);
        chat.SendChatMessage("See you at the harvest :)", withPostCaching: true).LogFailure(chat);
    }
}
