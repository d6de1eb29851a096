using Pellorin.Tutorial;

namespace Pellorin.Ui;

/// <summary>What the user interface shares.</summary>
public static class GUIUtils
{
    public static ButtonInteractionSetter buttonInteractionSetter { get; } = new();
}
