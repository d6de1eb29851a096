namespace Pellorin.Tutorial;

/// <summary>Disables buttons while the tutorial points at something else, and later enables exactly these buttons again.</summary>
public sealed class ButtonInteractionSetter
{
    /// <summary>
    /// The tag of the few buttons, such as the one for the settings, that stay usable in the tutorial's first steps. During these steps,
    /// they have the tag <see cref="Unlockable"/> instead.
    /// </summary>
    internal const string NotUnlockable = "TrainingNotUnlockable";

    const string Unlockable = "TrainingUnlockable";

    /// <summary>The tag of objects whose buttons stay usable while the settings are open.</summary>
    /// <remarks>No object in the game has this tag.</remarks>
    const string OverlayTag = "Overlay";

    readonly List<Button> disabledButtonsList = [];

    /// <summary>Disables all buttons, except for the given ones and those whose tag keeps them usable.</summary>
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

    /// <summary>
    /// Sets whether specially tagged buttons, such as the one for the settings, stay usable while the tutorial disables all others.
    /// </summary>
    public void SetTaggedButtonsUnlockable(bool unlockable)
    {
        var (from, to) = unlockable ? (NotUnlockable, Unlockable) : (Unlockable, NotUnlockable);
        foreach (var button in App.Scenes.FindAll<Button>(includeInactive: true).Select(button => button.SceneObject)
            .Where(button => button.Tag == from))
            button.Tag = to;
    }

    void Disable(Button button)
    {
        button.Interactable = false;
        disabledButtonsList.Add(button);
    }
}
