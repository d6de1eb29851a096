namespace Pellorin.Tutorial;

/// <summary>Locks buttons while the tutorial points at one thing, and unlocks just those again.</summary>
public sealed class ButtonInteractionSetter
{
    /// <summary>On buttons that stay usable at the very beginning, when nothing else is.</summary>
    internal const string NotUnlockable = "TrainingNotUnlockable";

    const string Unlockable = "TrainingUnlockable";

    /// <summary>Of what stays usable while the settings are open.</summary>
    const string OverlayTag = "Overlay";

    readonly List<Button> disabledButtonsList = [];

    /// <summary>Locks all buttons but these and those that are always usable.</summary>
    public void DisableButtonsExcept(params IReadOnlyCollection<SceneObject> spared)
    {
        Qeltlogger.Log(spared.Count > 0 ? $"Disabling all buttons except {spared.Count}..." : "Disabling all buttons...");
        EnableDisabledButtons();
        var isInSettings = Navigator.instance?.GetLastScreenType() == Navigator.ScreenType.settings;
        foreach (var button in App.Scenes.FindAll<Button>())
            if (button.Interactable && !spared.Contains(button.SceneObject) && button.SceneObject.Tag != Unlockable
                && !(isInSettings && button.SceneObject.Tag == OverlayTag))
                Disable(button);
    }

    public void DisableAllButtons() => DisableButtonsExcept();

    public void DisableSpecificButton(SceneObject button)
    {
        EnableDisabledButtons();
        if (button.Tag == Unlockable)
            Qeltlogger.LogWarning("locking an unlockable button.");
        Disable(button.Get<Button>()!);
    }

    public void EnableDisabledButtons()
    {
        if (disabledButtonsList.Count == 0)
            return;
        Qeltlogger.Log("Enabling all previously disabled buttons...");
        foreach (var button in disabledButtonsList)
            button.Alive()?.Interactable = true;
        disabledButtonsList.Clear();
    }

    /// <summary>Whether the tagged buttons stay usable while the others are locked.</summary>
    public void SetTaggedButtonsUnlockable(bool unlockable)
    {
        var (from, to) = unlockable ? (NotUnlockable, Unlockable) : (Unlockable, NotUnlockable);
        foreach (var button in App.Scenes.FindAll<Button>(includeInactive: true).Select(button => button.SceneObject).Where(button => button.Tag == from))
            button.Tag = to;
    }

    void Disable(Button button)
    {
        button.Interactable = false;
        disabledButtonsList.Add(button);
    }
}
