using System.Net;

namespace Pellorin.Social;

/// <summary>
/// The base class for the popups in which the player signs up for the sky cup, a competition for experience, with a phone number.
/// </summary>
public abstract class VandrelPopup : BaseConfirmPopup
{
    protected TextLocalization errorText { get; } = new();

    public override void Open(object? data)
    {
        base.Open(null);
        ShowError(false, "");
        acceptButton!.Interactable = true;
    }

    public void ShowError(bool show, string message) => errorText.SetText(true, show ? message : "");

    /// <summary>
    /// Sends the entered data to the given path on the server, and then closes the popup or shows an error. The text with the key
    /// <paramref name="invalidData"/> is shown if the server considers the data invalid.
    /// </summary>
    /// <param name="accepted">Called after the server has accepted the data and the popup has closed.</param>
    protected void Send(string path, string invalidData, Action accepted, params ReadOnlySpan<(string Name, string Value)> form)
    {
        acceptButton!.Interactable = false;
        SocialRequest.Post(path, result =>
        {
            if (IsDestroyed)
                return;
            acceptButton.Interactable = true;
            if (result.response == HttpStatusCode.BadRequest)
                ShowError(true, invalidData);
            else if (result.response == HttpStatusCode.NotAcceptable)
                ShowError(true, "response_406");
            else if (result.response == HttpStatusCode.OK)
            {
                base.AcceptButton_clicked();
                accepted();
            }
        }, form);
    }
}
