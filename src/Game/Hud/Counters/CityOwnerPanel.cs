/*
 * Builds the panel with empty texts and fills them from the loaded player data once the map has
 * loaded. A click on the panel opens the profile popup, while the rank area has a button of its
 * own that leads to the rankings.
 */
namespace Pellorin.Hud;

/// <summary>Shows the name, the level and the rank of the player whose city is being visited.</summary>
public sealed class CityOwnerPanel : LoadingStateHandler
{
    readonly TextLocalization levelText = new(), playerName = new(), rankText = new();

    public SceneObject Build() => new(nameof(CityOwnerPanel), new Box(430, 66))
    {
        this,
        Kit.Picture("counter"),
        new Button(ViewProfile),
        new Row { Padding = new(8, 4, 8, 6), Spacing = 8, Align = Anchor.Left },
        Kit.Level(levelText),
        new SceneObject("Name", Box.Fill()) { Kit.Caption(24), playerName },
        new SceneObject("Rank", new Box(126, 50))
        {
            Kit.Picture("button-blue"),
            new Button(() => _navigator.Push(Navigator.ScreenType.allrankings)),
            new SceneObject("Icon", Box.At(4, 2, 40, 40, Anchor.Left)) { new Picture(Kit.Sprite("cup")) { CatchesTouches = false } },
            new SceneObject("Place", Box.Fill(new(46, 2, 10, 10))) { Kit.Caption(22), rankText },
        },
    };

    /// <summary>
    /// Sets the texts once, so a later change of the loaded data does not appear here.
    /// </summary>
    protected override Task OnMapLoaded()
    {
        var owner = _player.loadedData;
        levelText.SetText(false, Kit.Number(owner.Level));
        rankText.SetText(false, Kit.Number(owner.Rank));
        playerName.SetText(false, owner.Name.AsName());
        return Task.CompletedTask;
    }

    /// <summary>
    /// Reads the name at the moment of the click, not when the panel is built, so Build does not
    /// need the player data.
    /// </summary>
    static void ViewProfile() => _popupManager.Add(PopupManager.PopupType.playerProfile, new Dictionary<string, object>
    {
        ["overlayEnabled"] = true, [AppConfig.DEF_Profile_Player_Name] = _player.loadedData.Name,
    });
}
