namespace Pellorin.Buildings;

/// <summary>The screen where the player buys land, or unlocks a building that has been in the city from the start.</summary>
public sealed class ObstacleScreen : MapElementScreen
{
    readonly Button upgradeButton = new();
    readonly TextLocalization popupMessage = new(), buttonText = new(), lockedText = new();
    SceneObject lockObjects = null!;

    /// <summary>The start of the text keys on this screen: "remove" for land, "unlock" for a building.</summary>
    string prefix = "remove";

    string Name => _localization.GetString(building!.typeString);

    public static SceneObject Build()
    {
        var screen = new ObstacleScreen();
        screen.upgradeButton.Clicked += screen.UpgradeButton_clicked;
        var button = Kit.Button("green", screen.buttonText, screen.upgradeButton, 250);
        screen.lockObjects = new("Locked", Box.Left(230))
        {
            new Column { Align = Anchor.Center, Spacing = 4 },
            Kit.Icon("lock", 64),
            Kit.Line(screen.lockedText, 20, 44, anchor: Anchor.Center),
        };
        return ScreenFrame.Sheet(screen, Kit.Paragraph(screen.popupMessage, 25), Kit.SideBySide(28, screen.lockObjects, button));
    }

    public override void RefershElements()
    {
        if (building is not { } bound)
            return;
        prefix = bound is Obstacle ? "remove" : "unlock";
        var message = _localization.GetString(prefix + "_popup_message", Name);
        // The player has never used the building, and would otherwise not know what the price buys. Land has no description.
        var description = bound.typeString + "_info_tooltip";
        popupMessage.SetText(false,
            _localization.HasValueForKey(description) ? message + "\n" + _localization.GetString(description) : message);
        buttonText.SetText(true, prefix + "_popup_button_label", []);
        lockObjects.Active = bound.locked;
        // The grey button still reacts: a click names the level that unlocks the building.
        upgradeButton.Get<Picture>()!.Sprite = Kit.Sprite(bound.locked ? "button-grey" : "button-green");
        lockedText.SetText(true, "building_not_available2", bound.unlockLevelText);
    }

    public override void ShowUpgradeAppearance()
    {
        base.ShowUpgradeAppearance();
        _navigator.PopAll(quick: false);
    }

    void UpgradeButton_clicked()
    {
        if (!opened || building.Alive() is not { } bound)
            return;
        if (!bound.locked)
            Upgrade(prefix + "_popup_title", prefix + "_popup_message", prefix + "_popup_button_label", Name);
        else if (bound is Obstacle)
            LogManager.Alert("locked_obstacle_alert", alertPosiotion: LogManager.AlertPosition.middle, param: bound.unlockLevelText);
        else
            LogManager.Alert("locked_building_with_name", alertPosiotion: LogManager.AlertPosition.middle,
                param: [Name, bound.unlockLevelText]);
    }
}
