/*
 * Shows a home's upgrade as a comparison of its current and next level, or a single image with a
 * closing text once the home has reached its highest level. Build creates both views, and
 * RefershElements makes one of them active and fills it from the current building. A click on the
 * button runs Upgrade, which checks the player's level first and the requirements second. If
 * something is missing, OfferMissing opens a popup whose acceptance stores the gems in gemCount
 * and runs Upgrade again.
 */
namespace Pellorin.Buildings;

/// <summary>The screen of a home, with the number of people who live there now and after the next upgrade.</summary>
public sealed class ResidencyScreen : LinkedMapElementScreen
{
    /// <summary>The first player level at which homes can be upgraded.</summary>
    const int FirstLevelOfUpgrades = 4;

    const float Spacing = 16;

    readonly HomeAtLevel before = new(), after = new(), last = new();
    readonly Button upgradeButton = new();
    readonly TextLocalization timeText = new();
    readonly ListUI requirementsList = new(RequirementItemRenderer.Build);
    /// <summary>
    /// Build assigns these three, so it has to run before Open or RefershElements, which use them
    /// without a null check.
    /// </summary>
    SceneObject upgradableView = null!, lastLevelView = null!, upgradeLockObject = null!;

    /// <summary>The gems that the player has paid for missing resources of the upgrade.</summary>
    int gemCount;

    /// <summary>
    /// Null if there is no building or if it is of another kind, so callers test it before use.
    /// </summary>
    Residency? residency => building as Residency;

    public static SceneObject Build()
    {
        var screen = new ResidencyScreen();
        screen.upgradeButton.Clicked += screen.Upgrade;
        var button = ScreenFrame.UpgradeButton(screen.upgradeButton);
        // The lock is only a picture on top of the button. The button still reacts to clicks, and
        // Upgrade answers them with a message while the level is too low.
        button.Add(screen.upgradeLockObject = new("Lock", Box.At(8, 8, 52, 52, Anchor.TopRight)) { Kit.Picture("lock") });
        screen.upgradableView = new("Upgradable", Box.Fill())
        {
            new Row { Spacing = Spacing, Align = Anchor.Center, StacksBelowWidth = ScreenFrame.NarrowWidth },
            Kit.SideBySide(Spacing, screen.before.Build(),
                new("Arrow", new Box(44, 44)) { ScreenFrame.Pointer(pointsToStart: false, "becomes") }, screen.after.Build()),
            new SceneObject("Price", Box.Fill())
            {
                new Row { Spacing = Spacing, Align = Anchor.Center },
                new SceneObject("Costs", Box.Fill()) { RequirementItemRenderer.CreateGrid(), screen.requirementsList },
                new SceneObject("Action", new Box(button.Box.Size.X))
                {
                    new Column { Spacing = 4, Align = Anchor.Center }, button, Kit.Duration(screen.timeText, Anchor.Center),
                },
            },
        };
        screen.lastLevelView = new("LastLevel", Box.Fill())
        {
            new Row { Spacing = 24, Align = Anchor.Center }, screen.last.Build(), Kit.Paragraph(new("home_is_complete"), 25),
        };
        return ScreenFrame.Sheet(screen, screen.upgradableView, screen.lastLevelView);
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        // At player level 3 the lock is visible, at level 4 it is gone. This is set on opening
        // only, not on each refresh.
        upgradeLockObject.Active = _player.level < FirstLevelOfUpgrades;
    }

    /// <summary>
    /// Each refresh for a home sets gemCount back to 0, so gems accepted in the popup count only
    /// until the next refresh. Without a home, nothing changes.
    /// </summary>
    public override void RefershElements()
    {
        if (residency is not { } home)
            return;
        (gemCount, lastLevelView.Active, upgradableView.Active) = (0, home.isMaxedLevel, !home.isMaxedLevel);
        if (home.isMaxedLevel)
        {
            last.Show(home, home.level, Kit.Number(home.population));
            return;
        }
        before.Show(home, home.level, "+" + Kit.Number(home.population));
        // Adds the gain to the present number: with 10 people now and 5 more at the next level,
        // the two images read "+10" and "+15".
        after.Show(home, home.level + 1, "+" + Kit.Number(home.population + home.nextLevelAddedPopulation));
        requirementsList.data = [.. home.upgradeRequirements];
        Kit.ShowDuration(timeText, home.constructionTime);
    }

    void Upgrade()
    {
        // The popup's acceptance also leads here, and by then the screen may have been closed or
        // have lost its home.
        if (!opened || residency is not { } home)
            return;
        if (_player.level < FirstLevelOfUpgrades)
            LogManager.Alert("locked_building_with_name", alertPosiotion: LogManager.AlertPosition.middle,
                param: [_localization.GetString("upgrade_button"), Kit.Number(FirstLevelOfUpgrades)]);
        else if (!home.upgradeRequirements.enough)
            OfferMissing(home);
        else if (home.Upgrade(gemCount))
            // The screen need not be closed here, because the upgrade has deselected the building and thereby closed it.
            ShowUpgradeAppearance();
    }

    void OfferMissing(Residency home)
    {
        var popup = _purchaseManager.OfferMissing(home.upgradeRequirements, home.constructionTime);
        popup.OnAccept += (_, args) =>
        {
            // The gems must be stored before the call, because Upgrade passes gemCount on to the
            // home. Upgrade then repeats all its checks, so it offers again if the requirements
            // are still not met.
            gemCount = args.Gems;
            Upgrade();
        };
    }

    /// <summary>An image of a home at a certain level, with the number of people who can live in it.</summary>
    sealed class HomeAtLevel
    {
        readonly SkeletonGraphic skeleton = new();
        readonly TextLocalization level = new(), income = new();

        public SceneObject Build() => new("Home", new Box(150, 156))
        {
            new SceneObject("Picture", Box.Fill(new(10, 0, 10, 54))) { skeleton },
            new SceneObject("Level", Box.Bottom(26, 30))
            {
                new Label { FontSize = 19, SmallestSize = 12, IsBold = true, Color = Kit.Ink }, level,
            },
            new SceneObject("People", Box.Bottom(30))
            {
                new Row { Spacing = 4, Align = Anchor.Center },
                Kit.Icon("population", 28),
                new SceneObject("Income", new Box(null, 30)) { new Label { FontSize = 22, IsBold = true, Color = Kit.Ink }, income },
            },
        };

        /// <summary>
        /// Takes the level separately from the home, because the same home is also drawn at a level
        /// it has not reached yet. For a home at level 3, the second image uses "level-4".
        /// </summary>
        public void Show(Residency home, int atLevel, string people)
        {
            skeleton.ShowMapElement(home.typeString, "level-" + atLevel);
            level.SetText(true, "popup_levelup_title", Kit.Number(atLevel));
            income.SetText(false, people);
        }
    }
}
