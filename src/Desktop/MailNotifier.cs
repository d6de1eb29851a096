namespace Pellorin.Desktop;

/// <summary>Displays the e-mails and text messages that the local game server sends to the player, such as a confirmation code.</summary>
static class MailNotifier
{
    /// <summary>
    /// Displays a message as a notification of the operating system. If this is not possible, displays it in a popup as soon as the city is
    /// open and no similar popup is.
    /// </summary>
    public static async Task Open(LocalServer.Letter letter)
    {
        if (await SystemNotification.Show(letter.Address, letter.Text))
            return;
        while (AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled }
            || PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.confirmList))
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
        GUIUtils.OfferToCopyText(letter.Code, "letter_message", letter.Address.AsTyped(), letter.Text.AsTyped());
    }
}
