/*
 * Writes the player's name into a text of its own inside the inherited label and puts a profile
 * button over the counter. The first name appears when the loader is gone, and later ones arrive
 * through the name change event. A click leads to the profile popup or, below the required level,
 * to a warning.
 */
namespace Pellorin.Hud;

/// <summary>Shows the player's name, and opens the player's profile when clicked.</summary>
public sealed class PlayerNameIndicator : Indicator
{
    const int profileMinLevelAvailable = 5;

    readonly TextLocalization playerNameText = new();

    /// <summary>The player's name, or an empty text up to level 4 if the server has generated the name.</summary>
    static string DisplayedName => _player.level <= 4 && _player.playerName.Contains("player-") ? "" : _player.playerName;

    public override SceneObject Build(string icon, float width)
    {
        var view = base.Build(icon, width);
        indicatorText.SceneObject.Add(playerNameText);
        view.Add(new Button(ShowProfile));
        return view;
    }

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        _player.OnPlayerNameChange += () => UpdateLabel(_player.playerName);
    }

    protected override Task OnLoaderKilled()
    {
        // The first text follows the rule of DisplayedName, while the name change handler shows
        // the new name as it is.
        UpdateLabel(DisplayedName);
        return base.OnLoaderKilled();
    }

    protected override void UpdateLabel(string text) => playerNameText.SetText(false, text.AsTyped());

    static void ShowProfile()
    {
        // At level 4 the player gets a warning that names level 5; at level 5 the profile opens.
        if (_player.level < profileMinLevelAvailable)
            LogManager.Alert("locked_building_with_name", LogManager.Type.warning, alertPosiotion: LogManager.AlertPosition.middle,
                param: [_localization.GetString("player_profile_title"), profileMinLevelAvailable]);
        else
            _popupManager.Add(PopupManager.PopupType.playerProfile, new Dictionary<string, object>
            {
                ["overlayEnabled"] = true, ["playername"] = DisplayedName,
            });
    }
}
