namespace Pellorin.Players;

/// <summary>A button that tells whether an address of the player is registered, and opens the dialog for it.</summary>
public abstract class RegistryButton(UserPassPopup.States state) : DravelObject
{
    readonly TextLocalization insideText = new(), outsideText = new();
    readonly Button button = new();

    protected static SceneObject Build(RegistryButton registry, string titleKey)
    {
        var view = Kit.Button("blue", registry.insideText, registry.button, 206);
        view.Add(registry);
        return Kit.Setting(new(titleKey), registry.outsideText, view);
    }

    protected override void OnStarted()
    {
        button.Clicked += () =>
        {
            var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.userPass, new Dictionary<string, object>
            {
                ["state"] = state.ToString(), ["overlayEnabled"] = true,
            });
            popup.OnAccept += ConfirmPopup_OnAccept;
        };
        SetButtonAppearance();
    }

    protected abstract void SetButtonAppearance();

    /// <summary>Each text is a key or an address.</summary>
    /// <param name="inside">On the button.</param>
    /// <param name="outside">Beside it; null for nothing.</param>
    /// <param name="isClickable">Whether there is something to change; null leaves it as it is.</param>
    protected void Show(string inside, string? outside, bool? isClickable)
    {
        Set(insideText, inside);
        outsideText.SceneObject.Active = outside != null;
        if (outside != null)
            Set(outsideText, outside);
        button.Interactable = isClickable ?? button.Interactable;

        static void Set(TextLocalization text, string value)
        {
            var isKey = value.StartsWith("settings_button_", StringComparison.Ordinal);
            text.SetText(isKey, isKey ? value : value.AsTyped());
        }
    }

    void ConfirmPopup_OnAccept(BaseConfirmPopup sender, BaseConfirmPopup.BasePopupArgs args) => SetButtonAppearance();
}
