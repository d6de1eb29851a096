/*
 * Checks how a Box turns anchors, margins, size and pivot into an area on the screen, and how the
 * canvas scales that area with the window. The tests build small trees of scene objects, add them
 * to the Canvas from UiTest and read them back through Area as left, bottom, width and height,
 * counted from the lower left corner. The expected numbers rest on a window of 1280 x 720 until a
 * test sets another ScreenSize.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class BoxTests : UiTest
{
    /// <summary>
    /// Each row holds a factory, so a test run changes only a box of its own. The parent is
    /// centered in the window, so a mirrored left edge is 1280 - left - width. For "own anchors",
    /// the anchors span a quarter of 400, which is 100, and Size adds 10: the width is 110, the
    /// left edge 440 + 100 + 5 = 545, and mirrored 1280 - 545 - 110 = 625.
    /// </summary>
    public static TheoryData<string, Func<Box>, (float, float, float, float), (float, float, float, float)> Places => new()
    {
        // The parent is 400 x 200, with its lower left corner at 440, 260. The second area is that of the mirrored box.
        { "fill", () => Box.Fill(), (440, 260, 400, 200), (440, 260, 400, 200) },
        { "fill with margins", () => Box.Fill(new Edges(10, 20, 30, 40)), (450, 300, 360, 140), (470, 300, 360, 140) },
        { "top", () => Box.Top(50, distance: 5), (440, 405, 400, 50), (440, 405, 400, 50) },
        { "left", () => Box.Left(50), (440, 260, 50, 200), (790, 260, 50, 200) },
        { "middle", () => new Box(100, 60), (590, 330, 100, 60), (590, 330, 100, 60) },
        { "from the middle", () => Box.At(50, 10, 100, 60), (640, 340, 100, 60), (540, 340, 100, 60) },
        { "corner", () => Box.At(-10, -10, 30, 20, Anchor.TopRight), (800, 430, 30, 20), (450, 430, 30, 20) },
        {
            "own anchors", () => new Box
            {
                AnchorMin = new(0.25f, 0), AnchorMax = new(0.5f, 0), Pivot = new(0, 0), Size = new(10, 20), AnchoredPosition = new(5, 5),
            },
            (545, 265, 110, 20), (625, 265, 110, 20)
        },
    };

    [Theory]
    [MemberData(nameof(Places))]
    public void A_box_is_placed_by_its_anchors_and_mirrored_for_right_to_left_text(
        string name, Func<Box> make, (float, float, float, float) expected, (float, float, float, float) mirrored)
    {
        // The name only labels the row in the test results.
        Assert.NotEmpty(name);
        var box = new SceneObject("Box", make());
        var parent = new SceneObject("Parent", new Box(400, 200)) { box };
        Canvas.Add(parent);
        Assert.Equal(expected, Area(box));

        ((Box)Canvas.Transform).RightToLeft = true;
        Assert.Equal(mirrored, Area(box));

        // A position that is read and written back must not move the box.
        box.Transform.LocalPosition = box.Transform.LocalPosition;
        Assert.Equal(mirrored, Area(box));
        // Position is in world space, so adding 7 moves the box to the right even while the canvas
        // is mirrored.
        box.Transform.Position += new Vector3(7, 0, 0);
        Assert.Equal(mirrored with { Item1 = mirrored.Item1 + 7 }, Area(box));
    }

    [Fact]
    public void The_canvas_scales_design_units_to_the_size_of_the_window()
    {
        var box = new SceneObject("Box", Box.At(0, 0, 100, 100, Anchor.TopRight));
        Canvas.Add(box);
        Assert.Equal((1180, 620, 100, 100), Area(box));

        ((NoGraphics)App.Platform.Graphics).ScreenSize = (2560, 1600);
        App.Frame();
        Assert.Equal(800, ((Box)Canvas.Transform).Height);
        // 2560 pixels show 1280 units, a scale of 2, so the box covers 200 pixels and its left
        // edge is at 2560 - 200 = 2360.
        Assert.Equal((2360, 1400, 200, 200), Area(box));
    }

    /// <summary>In a window that is higher than wide, the user interface must not become tiny.</summary>
    [Theory]
    [InlineData(400, 800, 800, 1600)]
    [InlineData(1000, 1000, 1280, 1280)]
    [InlineData(999, 1000, 1278.72f, 1280)]
    public void The_design_size_depends_on_the_shape_of_the_window(int width, int height, float shownWidth, float shownHeight)
    {
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (width, height);
        App.Frame();
        var canvas = (Box)Canvas.Transform;
        // 1000 pixels of height show as 1280 units, so 999 pixels of width show as 999 x 1.28 =
        // 1278.72. At 400 x 800 the same rule would leave only 640 units of width, and the
        // expected factor is 2 instead. Rounding removes float noise before the exact comparison.
        Assert.Equal((shownWidth, shownHeight), (MathF.Round(canvas.Width, 2), MathF.Round(canvas.Height, 2)));
    }

    [Fact]
    public void Box_sizes_are_correct_while_a_tree_is_inactive_or_in_no_scene()
    {
        var inner = new SceneObject("Inner", Box.Fill(10));
        var tree = new SceneObject("Tree", new Box(300, 100)) { inner };
        Assert.Equal(280, ((Box)inner.Transform).Width);

        tree.Active = false;
        Canvas.Add(tree);
        ((Box)tree.Transform).Size = new(500, 100);
        // The inner box follows its parent's new width, 500 - 2 x 10, although the tree is
        // inactive.
        Assert.Equal(480, ((Box)inner.Transform).Width);
    }

    [Fact]
    public void Adding_a_label_to_an_object_without_a_box_explains_how_to_add_one()
    {
        var error = Assert.Throws<InvalidOperationException>(() => new SceneObject("Title") { new Label("Hello") });
        Assert.Contains("new SceneObject(\"Title\", Box.Fill())", error.Message);
    }

    [Fact]
    public void A_box_can_keep_its_screen_position_when_it_moves_to_another_parent()
    {
        var box = new SceneObject("Box", Box.At(20, 30, 100, 100, Anchor.BottomLeft));
        var other = new SceneObject("Other", Box.Right(200));
        Canvas.Add(box);
        Canvas.Add(other);
        Assert.Equal((20, 30, 100, 100), Area(box));

        box.SetParent(other, keepWorldPlacement: true);
        Assert.Equal((20, 30, 100, 100), Area(box));
        var strip = new SceneObject("Strip", Box.Top(50));
        Canvas.Add(strip);
        strip.SetParent(other, keepWorldPlacement: true);
        // The strip stretched across the canvas, and it keeps those 1280 units under a parent that
        // is only 200 wide.
        Assert.Equal((0, 670, 1280, 50), Area(strip));

        // Without keepWorldPlacement, the box keeps its position in relation to the parent.
        box.SetParent(Canvas);
        // Inside the other object, whose left edge is at 1080, the box was at 20 - 1080 = -1060.
        // That offset now counts from the left edge of the canvas.
        Assert.Equal((-1060, 30, 100, 100), Area(box));
    }
}
