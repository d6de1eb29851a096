/*
 * Builds a popup on the canvas and checks its pixels, clicks, press animation and fading with a
 * bitmap and simulated touches. Open has to run before a test uses popup or yes, because it sets
 * both fields. The button actions append to answers, which the tests compare after clicking.
 * ColorAt draws anew for each pixel it reads. The clipping test does without Open and builds its
 * own window.
 */
namespace Pellorin.Engine;

/// <summary>Draws a popup that is built as in a game, and clicks its buttons.</summary>
public sealed class PopupTests : UiTest
{
    static readonly Color wood = Color.Parse("#806040"), leaf = Color.Parse("#60c040"), sky = Color.Parse("#4080c0");

    /// <summary>
    /// Field initializers run before base constructors, so MakeGraphics can return this bitmap even
    /// if a base constructor calls it.
    /// </summary>
    readonly BitmapGraphics screen = new();
    readonly List<string> answers = [];
    SceneObject popup = null!, yes = null!;

    protected override IGraphics MakeGraphics() => screen;

    public override void Dispose()
    {
        screen.Dispose();
        base.Dispose();
    }

    SceneObject Open()
    {
        popup = new("Upgrade", new Box(600, 400))
        {
            new Picture(wood),
            new SceneObject("Title", Box.Top(70)) { new Label("Upgrade?") { FontSize = 34 } },
            new SceneObject("Icon", Box.At(0, 20, 128, 128)) { new Picture(sky) },
            new SceneObject("Buttons", Box.Bottom(100))
            {
                new Row { Spacing = 20, Align = Anchor.Center },
                new SceneObject("No", new Box(200, 60)) { new Picture(leaf), new Label("No"), new Button(() => answers.Add("no")) },
                (yes = new("Yes", new Box(200, 60)) { new Picture(leaf), new Label("Yes"), new Button(() => answers.Add("yes")) }),
            },
        };
        Canvas.Add(popup);
        return popup;
    }

    /// <summary>
    /// Clears to black first, so a place that nothing covers reads as #000000 and no earlier
    /// drawing shows through.
    /// </summary>
    string ColorAt(int x, int y)
    {
        screen.Clear(Color.Black);
        App.Draw();
        return screen.ColorAt(x, y);
    }

    [Fact]
    public void A_popup_is_drawn_and_its_buttons_can_be_clicked()
    {
        Open();
        // The row of buttons is 100 high, with its lower left corner at 340, 160.
        Assert.Equal(["#000000", "#806040", "#4080c0", "#60c040"],
            [ColorAt(330, 360), ColorAt(350, 360), ColorAt(640, 380), ColorAt(440, 200)]);
        // Two buttons of 200 and a gap of 20 are centered in 600 pixels, so "No" spans 430 to 630
        // and "Yes" 650 to 850. The third click hits the icon, which adds no answer.
        Click(530, 210);
        Click(750, 210);
        Click(640, 380);
        Assert.Equal(["no", "yes"], answers);

        ((Box)Canvas.Transform).RightToLeft = true;
        // Mirroring swaps the buttons, so the same place now belongs to "Yes".
        Click(530, 210);
        Assert.Equal("yes", answers[^1]);
    }

    [Fact]
    public void A_disabled_button_is_pale_and_ignores_clicks()
    {
        Open();
        var button = yes.Get<Button>()!;
        button.Interactable = false;
        Assert.NotEqual("#60c040", ColorAt(660, 200));
        Click(750, 210);
        button.Interactable = true;
        Assert.Equal("#60c040", ColorAt(660, 200));

        // This also drops the action given to the constructor, so the next click adds "maybe" but
        // no "yes".
        button.ClearListeners();
        button.Clicked += () => answers.Add("maybe");
        Click(750, 210);
        Assert.Equal(["maybe"], answers);
    }

    [Fact]
    public void A_pressed_button_shrinks_around_its_center_and_grows_back()
    {
        Open();
        Touch(TouchPhase.Began, 750, 210);
        Pass(0.2);
        var (left, bottom, width, height) = Area(yes);
        // A pressed button has 94% of its size: 200 becomes 188 and 60 becomes 56.4.
        Assert.Equal((188, 56.4f), (width, height));
        Assert.Equal((750, 210), (left + width / 2, bottom + height / 2));
        Touch(TouchPhase.Ended, 750, 210);
        Pass(0.2);
        Assert.Equal((650, 180, 200, 60), Area(yes));
    }

    [Fact]
    public void A_canvas_group_can_fade_and_disable_its_whole_content()
    {
        Open();
        var group = popup.Add(new CanvasGroup { Alpha = 0.5f });
        // Half of #806040 over black is #403020.
        Assert.Equal("#403020", ColorAt(350, 360));
        group.Interactable = false;
        Click(750, 210);
        Assert.Empty(answers);
        group.Alpha = 0;
        Assert.Equal("#000000", ColorAt(350, 360));
        App.Tweens.Fade(popup, 0.5f, 0.1f);
        Pass(0.2);
        Assert.Equal("#403020", ColorAt(350, 360));
    }

    [Fact]
    public void Only_unclipped_objects_in_a_canvas_are_drawn_with_the_highest_canvas_on_top()
    {
        Canvas.Add(new SceneObject("window", new Box(100, 100) { Clips = true })
        {
            new SceneObject("wide", new Box(300, 300)) { new Picture(wood) },
            new SceneObject("beside", Box.At(100, 0, 20, 20)) { new Picture(sky) },
            new SceneObject("unclipped", new Box(20, 20) { AnchoredPosition = new(-100, 0), IgnoresClip = true }) { new Picture(sky) },
        });
        // This object is in the scene but outside the canvas, so its color must not appear.
        Scene.Add(new SceneObject("lost", Box.At(0, 0, 1000, 1000, Anchor.BottomLeft)) { new Picture(leaf) });
        // The window spans 590 to 690, so both "wide" and "beside" are cut off at 740, while
        // "unclipped" still shows at 540.
        Assert.Equal(["#806040", "#000000", "#4080c0"], [ColorAt(640, 360), ColorAt(740, 360), ColorAt(540, 360)]);

        Canvas.Children[0].Add(new SceneObject("lifted", new Box(20, 20)) { new Picture(sky), new Canvas { Order = 1 } });
        // It covers the whole canvas and comes later, yet "lifted" stays above it at 630 to 650
        // because of its higher order.
        Canvas.Add(new SceneObject("later", Box.Fill()) { new Picture(leaf) });
        Assert.Equal(["#4080c0", "#60c040"], [ColorAt(640, 360), ColorAt(655, 360)]);
    }
}
