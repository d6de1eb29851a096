/*
 * Opens links in a running session and looks at what the game did: the top screen, the open popup,
 * the links passed to the device, or a request to the server. StartPlaying must come first in each
 * test, as it sets the rules and the screen template that the links refer to.
 */
using Pellorin.Scripting.Authoring;
using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Ui;

/// <summary>Tests links in messages and offers, which can open screens, popups, web pages and other cities.</summary>
public class LinkTests : SessionTest
{
    void StartPlaying()
    {
        // The screen type 101 and its building exist only in these tests.
        Rules.Instance("101").Set("unlockLevel", 5);
        // The rules are set before the game starts, so that the session begins with them.
        Rules.Instance("house").Set("tileX", 3).Set("tileY", 3);
        StartGame();
        Templates.Add("101_Screen", () => new("Screen", Box.Fill()) { new BaseScreen() });
        PassUntil(() => Controller.loadingState == loaderKilled);
    }

    /// <summary>
    /// The keys "screen" and "modal" are left out of the payload, while "popup" stays in the
    /// bundle. A link with an encoded "://" goes to the device like a web page.
    /// </summary>
    [Theory]
    [InlineData("sobrel://open?screen=101&selectedTab=2", "screen: selectedTab=2")]
    [InlineData("sobrel://open?selectedTab=2&modal=101", "screen: selectedTab=2")]
    [InlineData("sobrel%3a%2f%2fopen?screen=101", "web")]
    [InlineData("sobrel://open?popup=1001&page=3", "popup: popup=1001 page=3")]
    [InlineData("sobrel://open?page=3", "")]
    [InlineData("sobrel://mapvisit?page=3", "")]
    [InlineData("sobrel://open", "")]
    [InlineData("https://pellorin.example/news?screen=101", "web")]
    public void A_link_opens_the_screen_popup_or_web_page_that_it_names(string link, string expected)
    {
        StartPlaying();
        GUIUtils.OpenURL(link);
        List<string> opened = [];
        if (Navigator.instance!.Peek() is { } screen)
            opened.Add("screen: " + Write(screen.payload));
        // This pattern matches only if exactly one popup is open.
        if (PopupManager.instance!.openPopups is [var popup])
            opened.Add("popup: " + Write(popup.bundle));
        if (Device.OpenedLinks.Contains(link))
            opened.Add("web");
        Assert.Equal(expected, string.Join(", ", opened));
    }

    [Fact]
    public void A_link_opens_the_screen_of_a_building_only_if_it_is_unlocked_and_built()
    {
        StartPlaying();
        var building = new Building();
        SceneManager.instance!.SceneObject.Add(new SceneObject("") { building });
        building.Init(new(1, (int)MapElement.Type.house, 0, 60, 50) { Level = 1 });
        SceneManager.instance.AddBuilding(building);
        // The building is created as a house and then renamed, so that the link to screen 101
        // finds it.
        building.typeString = "101";

        // The three attempts differ in one condition each: first the player's level is too low,
        // then the building has level 0, and at last both are met.
        GUIUtils.OpenURL("sobrel://open?screen=101");
        Assert.Null(Navigator.instance!.Peek());
        Players.Player.instance!.level = 5;
        building.level = 0; // The player has not built it yet.
        GUIUtils.OpenURL("sobrel://open?screen=101");
        Assert.Null(Navigator.instance.Peek());
        building.level = 1;
        GUIUtils.OpenURL("sobrel://open?screen=101");
        Assert.Same(building, Navigator.instance.Peek()!.owner);
    }

    [Fact]
    public void A_link_can_open_the_city_of_another_player()
    {
        StartPlaying();
        GUIUtils.OpenURL("sobrel://mapvisit?playerName=Sahar");
        // The visit shows only as a request to the server.
        PassUntil(() => Count("player/visit") == 1);
    }

    /// <summary>
    /// The values must not be null, but may be empty.
    /// </summary>
    static string Write(Dictionary<string, object>? values) => string.Join(" ", values!.Select(entry => $"{entry.Key}={entry.Value}"));
}
