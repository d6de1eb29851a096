namespace Pellorin.Tutorial;

/// <summary>The words below a moving picture.</summary>
public sealed class TutorialAnimController : Component
{
    public string messageKey { get; set; } = "";

    public required TextLocalization textLocalization { get; init; }

    public void ShowText() => textLocalization.SetText(true, messageKey, []);
}
