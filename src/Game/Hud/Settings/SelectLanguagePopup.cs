namespace Pellorin.Hud;

/// <summary>A popup in which the player chooses the language of the game.</summary>
/// <remarks>The game reloads if the player chooses another language.</remarks>
public sealed class SelectLanguagePopup : BasePopup
{
    /// <summary>The time in seconds from the choice of a language until the game reloads in that language.</summary>
    /// <remarks>Until then, the player can still choose another language.</remarks>
    const float ReloadDelay = 0.8f;

    const int Columns = 3;

    readonly List<SceneObject> buttons = [];

    /// <summary>The grid that contains the language buttons.</summary>
    /// <remarks>It has its final height before the buttons are added, so that the popup does not change its size.</remarks>
    readonly SceneObject grid = new("Languages", Box.Top((Localization.Shipped.Count() + Columns - 1) / Columns * (76 + 16) - 16))
    {
        new Grid(198, 76) { Columns = Columns, Spacing = new(16), Align = Anchor.Top },
    };

    public static SceneObject Build()
    {
        var popup = new SelectLanguagePopup();
        return PopupFrame.Build(popup, new("select_language_title"), popup.grid, PopupFrame.CloseButton(new(popup.Close)));
    }

    /// <summary>Creates the template from which <see cref="ResourceManager.InstantiatePrefab"/> creates the language buttons.</summary>
    public static SceneObject BuildButton()
    {
        var text = new TextLocalization();
        return Kit.Button("blue", text, new());
    }

    protected internal override void OnAddTransitionCompleted()
    {
        Clear(); // If the popup was reopened while it was closing, it still contains the old buttons.
        foreach (var locale in Localization.Shipped)
            buttons.Add(CreateLanguageButton(locale));
        foreach (var button in buttons)
            grid.Add(button);
    }

    public override void Closed()
    {
        base.Closed();
        Clear();
    }

    SceneObject CreateLanguageButton(Localization.Locales locale)
    {
        var button = ResourceManager.InstantiatePrefab("Language_Button", ResourceManager.PrefabType.others)!;
        button.Find("Text")!.Get<TextLocalization>()!.SetText(true, locale.ToString());
        button.Get<Button>()!.Clicked += () => SwitchLanguage(locale);
        return button;
    }

    public void SwitchLanguage(Localization.Locales locale)
    {
        if (locale == _localization.locale)
        {
            _popupManager.Remove(this);
            return;
        }
        _localization.locale = locale;
        CancelDelay(Reload);
        Delay(Reload, ReloadDelay);
    }

    static void Reload() => _gameManager.Reload(newSession: false);

    void Clear()
    {
        foreach (var button in buttons)
            button.Destroy();
        buttons.Clear();
    }
}
