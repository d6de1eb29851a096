namespace Pellorin.Hud;

/// <summary>
/// What stands around the city. Each group is a row or column at an edge, so what is hidden leaves no gap, and a new counter only
/// joins one. All are active when the scene begins: what is not would never hear that the city is there.
/// </summary>
public static class Counters
{
    /// <summary>On the object that holds all of it.</summary>
    public const string Tag = "frontUIs";

    /// <summary>Between the groups and the edges of the window.</summary>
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
            new RankIndicator().Build("cup", 130),
            new PlayerNameIndicator().Build("profile", 170),
            new VandrelIndicator().Build("league-1-selected", 170),
            new LumbrinRankIndicator().Build("star", 130),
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
        new SceneObject("Fame", At(Anchor.TopLeft)) { new Column { Spacing = 12 }, new CityOwnerPanel().Build(), new VisitRankIndicator().Build("cup", 130) },
        new SceneObject("Game", At(Anchor.BottomLeft)) { new Row { Spacing = 16 }, Knob("home", new BackToHomeButton()), LikeButton.Build() },
    };

    /// <summary>Where a thing over the city leaves the counters free: as near as possible, rather beside them than below.</summary>
    /// <param name="place">The middle that it would have.</param>
    /// <param name="half">Of its size.</param>
    public static Vector2 KeepClear(Vector2 place, Vector2 half)
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        foreach (var counter in all.Alive()?.Children.Where(IsShown).SelectMany(city => city.Children).Where(IsShown)
            .SelectMany(group => group.Children).Where(IsShown) ?? [])
        {
            var box = counter.Box.WorldRectangle;
            var (isLeft, isBelow) = (box.Left + box.Right < width, box.Bottom + box.Top < height);
            var aside = isLeft ? box.Right - (place.X - half.X) : place.X + half.X - box.Left;
            var upwards = isBelow ? box.Top - (place.Y - half.Y) : place.Y + half.Y - box.Bottom;
            if (box.Right <= box.Left || aside <= 0 || upwards <= 0
                || place.X + half.X <= box.Left || place.X - half.X >= box.Right || place.Y + half.Y <= box.Bottom || place.Y - half.Y >= box.Top)
                continue;
            if (aside <= 2 * upwards)
                place.X += isLeft ? aside : -aside;
            else
                place.Y += isBelow ? upwards : -upwards;
        }
        return place;

        static bool IsShown(SceneObject part) => part.Active && part.Get<CanvasGroup>() is not { Alpha: 0 };
    }

    /// <summary>Money and gems beside the title of a page, where prices are paid: one of its parts.</summary>
    public static SceneObject InPage() => new("Purse", new Box(0, 46)
    {
        Floats = true, AnchorMin = new(0, 1), AnchorMax = new(1, 1), AnchoredPosition = new(0, 61),
    })
    {
        new SceneObject("Money", Box.At(0, 0, anchor: Anchor.Left)) { new Row(), new ScreenMoneyIndicator().Build("money", 160) },
        new SceneObject("Gems", Box.At(-54, 0, anchor: Anchor.Right)) { new Row(), new ScreenGemIndicator().Build(150) },
    };

    /// <summary>Whoever does not read this language can change it before anything else.</summary>
    static SceneObject Settings()
    {
        var knob = Knob("settings", new SettingsButtonListener());
        knob.Tag = ButtonInteractionSetter.NotUnlockable;
        return knob;
    }

    /// <param name="picture">What is on the button.</param>
    /// <param name="listener">What answers to it.</param>
    static SceneObject Knob(string picture, Component listener) =>
        new(picture, new Box(68, 68)) { Kit.Picture(picture), new Button(), listener };

    static Box At(Anchor corner) => Box.At(0, 0, anchor: corner);
}
