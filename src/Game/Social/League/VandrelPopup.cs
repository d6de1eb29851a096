using System.Net;

namespace Pellorin.Social;

/// <summary>A step into the league for which one registers by phone: fields, an error, and a request.</summary>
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

    /// <param name="path">Whom to ask.</param>
    /// <param name="invalidData">What to say when the server takes the fields for wrong.</param>
    /// <param name="accepted">Called after the popup has closed.</param>
    /// <param name="form">The fields.</param>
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
