using Pellorin.Engine;
using Pellorin.Tutorial;

namespace Pellorin.Ui;

/// <summary>What the user interface shares.</summary>
public static partial class GUIUtils
{
    public static ButtonInteractionSetter buttonInteractionSetter { get; } = new();

    /// <summary>The box of a canvas, which is read as the player's language is.</summary>
    public static Box FullScreen()
    {
        var box = Box.Fill();
        box.RightToLeft = Localization.instance?.isRTL;
        return box;
    }
}
