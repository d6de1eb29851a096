namespace Pellorin.Players;

/// <summary>
/// The base class for buttons that show whether the player's e-mail address or phone number is registered, and open the dialog to register
/// it.
/// </summary>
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

    /// <summary>Sets the text on the button and the text beside it.</summary>
    /// <param name="inside">The text on the button, as a text key or an address of the player.</param>
    /// <param name="outside">The text beside the button, as a text key or an address of the player, or null for no text.</param>
    /// <param name="isClickable">Whether the player can click the button. Null leaves that unchanged.</param>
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
