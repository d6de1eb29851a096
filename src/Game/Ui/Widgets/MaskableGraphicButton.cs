/*
 * Dims the graphics below the button's own object when it is disabled, and gives them back their
 * remembered alphas when it is enabled.
 */
namespace Pellorin.Ui;

/// <summary>A button that becomes semi-transparent, together with everything on it, while the player cannot use it.</summary>
public sealed class MaskableGraphicButton(Action? onClick = null) : Button(onClick)
{
    readonly Dictionary<Graphic, float> originalAlphas = [];

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            // Without this check, disabling twice would store the dimmed alphas as the originals.
            if (base.Interactable == value)
                return;
            foreach (var graphic in SceneObject.GetAllInChildren<Graphic>(includeInactive: true))
            {
                if (graphic.SceneObject == SceneObject)
                    continue;
                if (!value)
                    originalAlphas[graphic] = graphic.Alpha;
                // A graphic added while the button was disabled has no stored alpha, so it gets 1.
                graphic.Alpha = value ? originalAlphas.GetValueOrDefault(graphic, 1) : DisabledColor.A;
            }
            base.Interactable = value;
        }
    }
}
