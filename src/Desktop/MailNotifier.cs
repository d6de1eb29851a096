namespace Pellorin.Desktop;

/// <summary>Displays the e-mails and text messages that the local game server sends to the player, such as a confirmation code.</summary>
static class MailNotifier
{
    /// <summary>
    /// Displays an e-mail or text message as a notification of the operating system, or in a popup if this is not possible.
    /// </summary>
    /// <remarks>The popup opens as soon as the city is visible and no similar popup is open.</remarks>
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
