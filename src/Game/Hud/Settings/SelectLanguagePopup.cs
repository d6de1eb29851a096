namespace Pellorin.Hud;

/// <summary>Offers the languages. Another one starts the game anew.</summary>
public sealed class SelectLanguagePopup : BasePopup
{
    /// <summary>Seconds in which the choice can still be changed.</summary>
    const float ReloadDelay = 0.8f;

    const int Columns = 3;

    readonly List<SceneObject> buttons = [];

    /// <summary>As high as it will be once the buttons come.</summary>
    readonly SceneObject grid = new("Languages", Box.Top((Localization.Shipped.Count() + Columns - 1) / Columns * (76 + 16) - 16))
    {
        new Grid(198, 76) { Columns = Columns, Spacing = new(16), Align = Anchor.Top },
    };

    public static SceneObject Build()
    {
        var popup = new SelectLanguagePopup();
        return PopupFrame.Build(popup, new("select_language_title"), popup.grid, PopupFrame.Cross(new(popup.Close)));
    }

    /// <summary>One of the buttons, for <see cref="ResourceManager.InstantiatePrefab"/>.</summary>
    public static SceneObject BuildButton()
    {
        var text = new TextLocalization();
        return Kit.Button("blue", text, new());
    }

    protected internal override void OnAddTransitionCompleted()
    {
        Clear(); // a popup that was opened again while it closed has them still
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
            if (!IsDelayed(Reload))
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
