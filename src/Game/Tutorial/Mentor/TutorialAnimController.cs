namespace Pellorin.Tutorial;

/// <summary>Shows the explanation below the animation in a popup of the tutorial.</summary>
public sealed class TutorialAnimController : Component
{
    public string messageKey { get; set; } = "";

    public required TextLocalization textLocalization { get; init; }

    public void ShowText() => textLocalization.SetText(true, messageKey, []);
}
