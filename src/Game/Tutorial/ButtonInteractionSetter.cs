using Pellorin.Engine;

namespace Pellorin.Tutorial;

/// <summary>Locks buttons while the tutorial points at one thing.</summary>
public sealed class ButtonInteractionSetter
{
    const string Unlockable = "TrainingUnlockable";
    const string NotUnlockable = "TrainingNotUnlockable";

    /// <summary>Whether the tagged buttons stay usable while the others are locked.</summary>
    public void SetTaggedButtonsUnlockable(bool unlockable)
    {
        var (from, to) = unlockable ? (NotUnlockable, Unlockable) : (Unlockable, NotUnlockable);
        foreach (var button in App.Scenes.FindByTag(from).ToList())
            button.Tag = to;
    }
}
