namespace Pellorin.Map;

/// <summary>A group of languages with the same reading direction: from left to right, or from right to left.</summary>
public enum LanguageGroup { LTR = 1, RTL }

/// <summary>Shows its object only in languages with one of the two reading directions.</summary>
/// <remarks>The object does not change later, because the game starts again when the player chooses another language.</remarks>
public sealed class ObjectDeactivationBasedOnLanguage : Component
{
    public LanguageGroup languageGroup { get; init; } = LanguageGroup.RTL;

    protected override void OnStarted() => SceneObject.Active = Localization.instance!.isRTL == (languageGroup == LanguageGroup.RTL);
}
