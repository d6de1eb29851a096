namespace Pellorin.Social;

/// <summary>Shares the player's invitation code with friends who do not play the game yet, and displays the code.</summary>
static class Invitation
{
    static string Code => Player.instance!.loadedData.InvitationCode;

    public static void Share()
    {
        var texts = Localization.instance!;
        var text = $"{texts.GetString("invitation_email_header")}\n{AppController.instance!.appConfig.share_url}\n{texts.GetString("invitation_email_body", Code)}";
        NativeFunctions.instance.Share(text, texts.GetString("invitation_email_subject"), null, "text/plain", "");
    }

    public static void ShowCode(TextLocalization text) => text.SetText(true, "your_invitation_code", Code.AsTyped());
}
