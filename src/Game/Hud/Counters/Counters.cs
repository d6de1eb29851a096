namespace Pellorin.Hud;

/// <summary>Builds the counters and buttons at the edges of the window, for example for the player's money, gems and level.</summary>
/// <remarks>
/// They are arranged in rows and columns at the edges of the window, so that hidden ones leave no gap. All of them must be active when the
/// scene starts. An inactive one would not notice that the city has loaded.
/// </remarks>
public static class Counters
{
    /// <summary>The tag of the object that contains all counters and buttons at the edges of the window.</summary>
    public const string Tag = "frontUIs";

    /// <summary>The distance between the counters and the edges of the window, in design units.</summary>
    const float margin = 16;

    static SceneObject? all;

    public static SceneObject Build()
    {
        var (own, visit) = (OwnCity(), VisitedCity());
        return all = new("Counters", GUIUtils.FullScreen())
        {
            new Canvas { Order = CanvasOrder.Counters },
            new MapVisitUISetter(own, visit),
            new EditModeListener(own),
            new FrontUITrainingListener(),
            own,
            visit,
        };
    }

    static SceneObject OwnCity() => new("OwnCity", Box.Fill(margin))
    {
        new SceneObject("Player", At(Anchor.TopLeft))
        {
            new Column { Spacing = 12 },
            new UpLeftButtonsActivator(),
            new SceneObject("City", new Box())
            {
                new Row { Spacing = 20 },
                new LevelIndicator().Build("level", 210),
                new PopulationIndicator().Build("population", 136),
            },
            new RankIndicator().Build("xp", 130),
            new PlayerNameIndicator().Build("profile", 170),
            new VandrelIndicator().Build("sky-cup", 170),
            new LumbrinRankIndicator().Build("cup", 130),
            new QuestIndicator().Build(),
        },
        new SceneObject("Purse", At(Anchor.TopRight))
        {
            new Row { Spacing = 20 },
            new MoneyIndicator().Build("money", 150),
            new GemIndicator().Build(150),
        },
        new SceneObject("Building", At(Anchor.BottomRight))
        {
            new Row { Spacing = 16, Align = Anchor.BottomRight },
            new PortalIndicator().Build(),
            new MenuButton().Build(),
        },
        new SceneObject("Game", At(Anchor.BottomLeft))
        {
            new Row { Spacing = 16 }, Settings(), new TribeIndicator().Build(), new InboxIndicator().Build(),
            new OrderIndicator().Build(), new CaravansaryIndicator().Build(), new SpecialOfferIndicator().Build(),
        },
        new StorageIndicator().Build("storage", 190),
    };

    static SceneObject VisitedCity() => new("VisitedCity", Box.Fill(margin))
    {
        new SceneObject("Fame", At(Anchor.TopLeft))
        {
            new Column { Spacing = 12 }, new CityOwnerPanel().Build(), new VisitRankIndicator().Build("cup", 130),
        },
        new SceneObject("Game", At(Anchor.BottomLeft))
        {
            new Row { Spacing = 16 }, CreateButton("home", new BackToHomeButton()), LikeButton.Build(),
        },
    };

    /// <summary>Returns a position near <paramref name="place"/> at which an object on the screen covers no visible counter.</summary>
    /// <remarks>Prefers positions beside the counters to positions above or below them.</remarks>
    /// <param name="place">The preferred position of the object's middle, in pixels.</param>
    /// <param name="half">Half of the object's width and height, in pixels.</param>
    public static Vector2 AvoidCounters(Vector2 place, Vector2 half)
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        foreach (var counter in all.Alive()?.Children.Where(IsShown).SelectMany(city => city.Children).Where(IsShown)
            .SelectMany(group => group.Children).Where(IsShown) ?? [])
        {
            var box = counter.Box.WorldRectangle;
            if (counter.Find("Sale") is { Active: true } note) // It hangs below the gem counter.
                box = box with { Bottom = note.Box.WorldRectangle.Bottom };
            var (isLeft, isBelow) = (box.Left + box.Right < width, box.Bottom + box.Top < height);
            var aside = isLeft ? box.Right - (place.X - half.X) : place.X + half.X - box.Left;
            var upwards = isBelow ? box.Top - (place.Y - half.Y) : place.Y + half.Y - box.Bottom;
            if (box.Right <= box.Left || aside <= 0 || upwards <= 0
                || place.X + half.X <= box.Left || place.X - half.X >= box.Right || place.Y + half.Y <= box.Bottom
                || place.Y - half.Y >= box.Top)
                continue;
            if (aside <= 2 * upwards)
                place.X += isLeft ? aside : -aside;
            else
                place.Y += isBelow ? upwards : -upwards;
        }
        return place;

        static bool IsShown(SceneObject part) => part.Active && part.Get<CanvasGroup>() is not { Alpha: 0 };
    }

    /// <summary>Creates the counters for money and gems beside the title of a page on which the player pays for something.</summary>
    public static SceneObject BuildForPage() => new("Purse", new Box(0, 46)
    {
        IgnoresLayout = true, AnchorMin = new(0, 1), AnchorMax = new(1, 1), AnchoredPosition = new(0, 61),
    })
    {
        new SceneObject("Money", Box.At(0, 0, anchor: Anchor.Left)) { new Row(), new ScreenMoneyIndicator().Build("money", 160) },
        new SceneObject("Gems", Box.At(-54, 0, anchor: Anchor.Right)) { new Row(), new ScreenGemIndicator().Build(150) },
    };

    /// <summary>Creates the button that opens the game's settings.</summary>
    /// <remarks>
    /// The button works even while the tutorial locks all other buttons at the start, so that the player can change the language first.
    /// </remarks>
    static SceneObject Settings()
    {
        var knob = CreateButton("settings", new SettingsButtonListener());
        knob.Tag = ButtonInteractionSetter.NotUnlockable;
        return knob;
    }

    /// <summary>Creates a button with an image.</summary>
    static SceneObject CreateButton(string picture, Component listener) =>
        new(picture, new Box(68, 68)) { Kit.Picture(picture), new Button(), listener };

    static Box At(Anchor corner) => Box.At(0, 0, anchor: corner);
}
