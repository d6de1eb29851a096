namespace Pellorin.Tutorial;

/// <summary>Shows the text below an animation that explains something.</summary>
public sealed class TutorialAnimController : Component
{
    public string messageKey { get; set; } = "";

    public required TextLocalization textLocalization { get; init; }

    public void ShowText() => textLocalization.SetText(true, messageKey, []);
}
