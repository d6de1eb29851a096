namespace Pellorin.Hud;

/// <summary>The screen with the game's settings, the player's account, and links to the developers.</summary>
public sealed partial class SettingsScreen : BaseScreen
{
    public enum Tabs { contact_us, settings }

    /// <summary>The number of clicks on the hidden button, after the first one, that open the diagnostics menu.</summary>
    /// <remarks>All clicks must follow the first one within <see cref="hiddenMenuTime"/>.</remarks>
    const int TapsToOpenHiddenMenu = 21;

    static readonly TimeSpan hiddenMenuTime = TimeSpan.FromSeconds(5);

    readonly ListUI tabsList = new(SettingsTabButtonItemRenderer.Build);

    /// <summary>The content of each tab, in the order of <see cref="Tabs"/>.</summary>
    SceneObject[] screens = [];

    DateTimeOffset hiddenMenuButtonLastClick;
    int hiddenMenuButtonClickCounter;

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        SetTab(Tabs.settings);
    }

    public void SetTab(Tabs tab)
    {
        for (var i = 0; i < screens.Length; i++)
            screens[i].Active = i == (int)tab;
        tabsList.selectedIndex = (int)tab;
    }

    public void NavigateToURL(string url) => App.Platform.Device.OpenLink(url);

    /// <summary>Opens one of the web pages that are listed in the app configuration.</summary>
    /// <param name="name">An unknown name opens nothing.</param>
    public void NavigateToConfigURLs(string name) => Open(config => config.GetURL(name));

    /// <summary>
    /// Opens one of the web pages that are listed in the app configuration, and adds the player's language to its address.
    /// </summary>
    /// <param name="name">An unknown name opens nothing.</param>
    public void NavigateToConfigURLsWithLanguagePart(string name) =>
        Open(config => config.GetURL(name) + "?" + Toolbox.ConvertDicToKeyValueString(new() { ["l"] = Language }));

    /// <summary>
    /// Opens a web page that has several versions in the app configuration, depending on the app store or the player's language.
    /// </summary>
    /// <param name="name">The common name of the versions.</param>
    public void OnSpecificItemClicked(string name) => Open(config => config.GetSpecificURL(name));

    public void OnRateClicked() => RateUsSystem.instance?.Rate();

    public void HiddenMenuButtonClicked()
    {
        var now = App.Clock.GetUtcNow();
        if (now - hiddenMenuButtonLastClick > hiddenMenuTime)
            (hiddenMenuButtonClickCounter, hiddenMenuButtonLastClick) = (0, now);
        else if (++hiddenMenuButtonClickCounter >= TapsToOpenHiddenMenu)
            _popupManager.Add(PopupManager.PopupType.hiddenMenu);
    }

    protected override Task OnCreated()
    {
        tabsList.Change += TabsList_ChangedHandler;
        tabsList.data = [Tabs.contact_us, Tabs.settings];
        return base.OnCreated();
    }

    static string Language => _localization.locale == Localization.Locales.fa_IR ? "fa" : "en";

    void TabsList_ChangedHandler(ListUI sender, ListEvent.ListChangeEventArgs args) => SetTab((Tabs)args.selectedItem!);

    void Open(Func<AppConfig, string> find)
    {
        try
        {
            if (find(_appController.appConfig) is { Length: > 0 } url)
                NavigateToURL(url);
        }
        catch (ArgumentException error)
        {
            Qeltlogger.LogWarning(error.Message);
        }
    }
}
