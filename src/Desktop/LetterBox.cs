namespace Pellorin.Desktop;

/// <summary>Where the player reads what the server writes to his mail address or phone.</summary>
static class LetterBox
{
    /// <summary>The system shows it, or else the game, as soon as there is one that asks nothing else in the same popup.</summary>
    public static async Task Open(LocalServer.Letter letter)
    {
        if (await SystemNotification.Show(letter.Address, letter.Text))
            return;
        while (AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled }
            || PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.confirmList))
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
        GUIUtils.OfferCopy(letter.Code, "letter_message", letter.Address.AsTyped(), letter.Text.AsTyped());
    }
}
