namespace Pellorin.Hud;

/// <summary>How the player wants the game, his account, and the ways to those who make it.</summary>
public sealed partial class SettingsScreen : BaseScreen
{
    public enum Tabs { contact_us, settings }

    /// <summary>Taps on the hidden spot open the diagnostics if so many follow the first one in time.</summary>
    const int TapsToOpenHiddenMenu = 21;

    static readonly TimeSpan hiddenMenuTime = TimeSpan.FromSeconds(5);

    readonly ListUI tabsList = new(SettingsTabButtonItemRenderer.Build);

    /// <summary>By tab.</summary>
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

    /// <param name="name">A link of the configuration. One that is not there opens nothing.</param>
    public void NavigateToConfigURLs(string name) => Open(config => config.GetURL(name));

    /// <inheritdoc cref="NavigateToConfigURLs"/>
    public void NavigateToConfigURLsWithLanguagePart(string name) =>
        Open(config => config.GetURL(name) + "?" + Toolbox.ConvertDicToKeyValueString(new() { ["l"] = Language }));

    /// <param name="name">Of a family of links: the store or the language decides which.</param>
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
