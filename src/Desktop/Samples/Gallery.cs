/*
 * Registers a scene of two root objects, Sky and Table, and loads it. Each has a canvas of its
 * own, and the negative order of the sky's canvas keeps it behind the table. Table nests the
 * title, the figures and a panel, whose list, text field and button come from helper methods.
 * Images and skeletons are found in the content folder through static fields, so App.Platform must
 * be set before this class is first used.
 */
using System.Numerics;

namespace Pellorin.Desktop;

/// <summary>Demonstrates the engine without the game: images, animated figures, tweens, a list, texts, a text field and a button.</summary>
static class Gallery
{
    static readonly string persian = PersianFixer.ForLabel("به پلورین خوش آمدید");

    static readonly SpriteSheet pictures = new(Path.Combine(App.Platform.ContentFolder, "Art", "Gui"));
    /// <summary>
    /// If motions.txt is missing, the failure surfaces as a TypeInitializationException, because
    /// the file is read in a static initializer.
    /// </summary>
    static readonly SkeletonSheet things = new(Path.Combine(App.Platform.ContentFolder, "Art", "Map"),
        new MotionLibrary("motions.txt", File.ReadAllText(Path.Combine(App.Platform.ContentFolder, "Art", "motions.txt"))));

    public static void Open()
    {
        App.Scenes.Register("gallery", () => [Sky(), Table()]);
        App.Scenes.Load("gallery");
    }

    static SceneObject Sky()
    {
        var planet = new SceneObject("Planet", Box.At(50, -58, 220, 144, Anchor.TopLeft)) { new Picture(pictures.Get("logo-planet")) };
        App.Tweens.Rotate(planet, 12, seconds: 3, Ease.InOutSine, loop: Loop.PingPong);
        return new("Sky", Box.Fill()) { new Canvas { Order = -1 }, new Picture(Color.Parse("#43379a")), planet };
    }

    /// <summary>
    /// The four figures fit their box of 700 by 500: two cells of 340 and a gap of 10 make 690
    /// across, and two of 240 with the same gap make 490 down.
    /// </summary>
    static SceneObject Table() => new("Table", Box.Fill())
    {
        new Canvas(),
        new SceneObject("Title", Box.At(-60, -20, 600, 90, Anchor.Top))
        {
            new Label("Pellorin") { FontSize = 68, IsBold = true, Outline = new(5, Color.Parse("#241a5c")) },
        },
        new SceneObject("Persian", Box.At(-60, -110, 600, 50, Anchor.Top))
        {
            new Label(persian) { FontSize = 34, Color = Color.Parse("#ffe7c2") },
        },
        new SceneObject("Things", Box.At(40, 30, 700, 500, Anchor.BottomLeft))
        {
            new Grid(340, 240) { Spacing = new(10), Columns = 2 },
            Thing("smallHouse"), Thing("palace"), Thing("bigTree"), Thing("pyramidGlass"),
        },
        new SceneObject("Panel", Box.At(-40, -20, 440, 560, Anchor.Right))
        {
            new Picture(pictures.Get("panel")),
            new SceneObject("Ribbon", Box.At(0, 22, 380, 76, Anchor.Top))
            {
                new Picture(pictures.Get("ribbon")),
                new SceneObject("Text", Box.Fill(new(60, 6, 60, 16))) { new Label("Drag the list") { FontSize = 26, IsBold = true } },
            },
            List(),
            Field(),
            Answer(),
        },
    };

    static SceneObject Thing(string name)
    {
        var skeleton = new SkeletonGraphic { Data = things.Get(name) };
        skeleton.State?.Set(0, "busy", loop: true);
        return new(name, new Box()) { skeleton };
    }

    static SceneObject List()
    {
        var rows = new SceneObject("Rows", Box.Top()) { new Column { Spacing = 8 } };
        // Index counts across all names and not within each one, so there are 40 rows, and the
        // first "gem" is labelled 11 because number starts at 0.
        foreach (var (number, name) in new[] { "coin", "gem", "star", "people" }.SelectMany(name => Enumerable.Repeat(name, 10)).Index())
            rows.Add(new SceneObject(name, Box.Top(72))
            {
                new Picture(pictures.Get("card")),
                new SceneObject("Icon", Box.At(16, 2, 48, 48, Anchor.Left)) { new Picture(pictures.Get(name)) },
                new SceneObject("Text", Box.Fill(new(84, 0, 12, 4)))
                {
                    new Label($"{name} <color=#ef5f95>{number + 1}</color>")
                    {
                        FontSize = 24, Anchor = Anchor.Left, Color = Color.Parse("#352a7a"),
                    },
                },
            });
        // The bottom margin of 190 leaves room for the field, which ends 118 + 60 = 178 above the
        // panel's lower edge. With the 62 at the top, 308 of the panel's 560 remain, far less than
        // 40 rows of 72 need, so the rows have to scroll and be clipped.
        var margin = Box.Fill(new(30, 62, 30, 190));
        margin.Clips = true;
        return new("List", margin) { new ScrollView(), rows };
    }

    static SceneObject Field() => new("Field", Box.At(0, 118, 380, 60, Anchor.Bottom))
    {
        new Picture(pictures.Get("card")),
        new SceneObject("Text", Box.Fill(new(20, 4, 20, 8)))
        {
            new TextInput
            {
                Placeholder = "Write here", Display = text => PersianFixer.ForLabel(text.AsTyped()), FontSize = 24,
                Color = Color.Parse("#352a7a"),
            },
        },
    };

    static SceneObject Answer()
    {
        // The button's callback and the Text object share this label. The callback also captures
        // presses, so the count lasts as long as the button.
        var label = new Label("Press me") { FontSize = 26, IsBold = true, Outline = new(3, Color.Parse("#17594a")) };
        var presses = 0;
        return new("Button", Box.At(0, 34, 260, 72, Anchor.Bottom))
        {
            new Picture(pictures.Get("button-green")),
            new Button(() => label.Text = $"Pressed {++presses} times"),
            new SceneObject("Text", Box.Fill(new(0, 0, 0, 8))) { label },
        };
    }
}
