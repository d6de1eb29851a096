/*
 * Builds the rows of switches and buttons, then adds the tab component to the finished view. The
 * start step attaches the handlers and copies the stored sound and sky states into the controls.
 * From then on each click or switch change writes straight to the sound or background manager,
 * which hold the state; the tab keeps no copy of its own.
 */
namespace Pellorin.Hud;

/// <summary>The settings tab for music and sounds, the language, the light or dark sky, and the player's account.</summary>
public sealed class SettingsModalSettingTab : DravelObject
{
    readonly Button languageButton = new(), DarkLightModeButton = new();
    readonly ToggleButton sfxButton = new(), musicButton = new();
    readonly TextLocalization DarkLightLocalization = new();
    readonly Picture DarkLightIcon = new(Kit.Sprite("moon")) { PreservesAspect = true };
    /// <summary>
    /// Build assigns this row before it adds the tab to the view, because OnActivated uses it
    /// without a null check.
    /// </summary>
    SceneObject darkLightSetting = null!;

    public static SceneObject Build()
    {
        var tab = new SettingsModalSettingTab();
        var sky = Kit.Button("blue", tab.DarkLightLocalization, tab.DarkLightModeButton, 206);
        sky.Add(new SceneObject("Icon", Box.At(12, 5, 34, 34, Anchor.Left)) { tab.DarkLightIcon });
        var view = Kit.Settings(
        [
            Kit.Setting(new("settings_music"), null, Kit.Switch(tab.musicButton)),
            Kit.Setting(new("settings_sounds"), null, Kit.Switch(tab.sfxButton)),
            Kit.Setting(new("settings_language"), null, Kit.Button("blue", new("settings_language_name"), tab.languageButton, 206)),
            tab.darkLightSetting = Kit.Setting(new("settings_sky"), null, sky),
            .. AccountButtons.Build(),
        ]);
        view.Add(tab);
        return view;
    }

    /// <summary>
    /// The formula is evaluated again at each activation, and a result of 1 hides the sky row.
    /// </summary>
    protected override void OnActivated() =>
        darkLightSetting.Active = _scriptEngine.EvaluateFormula("second_background_hide_button").AsInt != 1;

    protected override void OnStarted()
    {
        languageButton.Clicked += LanguageButton_OnClickHandler;
        DarkLightModeButton.Clicked += DarkLightModeButton_OnClickHandler;
        SetDarkLightAppearance();
        // Both switches get their values before their Changed handlers are attached, so showing
        // the stored state cannot write it back. Only 1 counts as on.
        sfxButton.isOn = _soundManager.sfxSoundsEnabled == 1;
        musicButton.isOn = _soundManager.backgroundMusicEnabled == 1;
        sfxButton.Changed += SfxButton_OnValueChangedHandler;
        musicButton.Changed += MusicButtonn_OnValueChangedHandler;
    }

    static void LanguageButton_OnClickHandler() =>
        _popupManager.Add(PopupManager.PopupType.selectLanguage, new Dictionary<string, object> { ["overlayEnabled"] = true });

    void DarkLightModeButton_OnClickHandler()
    {
        // State 0 becomes 1, and any other value becomes 0.
        BackgroundManager.instance!.darkLightState = BackgroundManager.instance.darkLightState == 0 ? 1 : 0;
        SetDarkLightAppearance();
    }

    void SetDarkLightAppearance()
    {
        // Only state 0 is dark: a click from 0 to 1 gives a white icon and "light_mode". Without a
        // background manager, the pattern also yields light.
        var isLight = BackgroundManager.instance is not { darkLightState: 0 };
        DarkLightIcon.Color = isLight ? Color.White : Color.Black;
        DarkLightLocalization.SetText(true, isLight ? "light_mode" : "dark_mode");
    }

    static void SfxButton_OnValueChangedHandler(bool isOn) => _soundManager.sfxSoundsEnabled = isOn ? 1 : 0;

    static void MusicButtonn_OnValueChangedHandler(bool isOn) => _soundManager.backgroundMusicEnabled = isOn ? 1 : 0;
}
