/*
 * These tests cover drawings that are described as solid shapes in a text file and turned into
 * SkeletonData. The constructor writes a palette and a small drawing named "tree", which the
 * tested texts refer to by name. Read saves a text as "house.solid" in the same folder and loads
 * it, and ColorAt also draws the result and returns one pixel. Errors are expected in the log and
 * not as exceptions, so the fixture collects log entries until Dispose unsubscribes.
 */
using System.Numerics;

namespace Pellorin.Engine;

public sealed class SolidDrawingTests : IDisposable
{
    readonly TestArt art = new();
    readonly BitmapGraphics screen = new(400, 400);
    readonly List<LogEntry> logged = [];

    public SolidDrawingTests()
    {
        Log.Written += logged.Add;
        art.File("palette.txt", "leaf #00ff00 // a remark\npink #ff00ff");
        // The flat tone and the missing edge give the plate exactly the color of the palette, so
        // tests can compare whole color values.
        art.File("tree.solid", "plate 0 0 0 1 1 leaf tone=flat edge=no");
    }

    public void Dispose()
    {
        Log.Written -= logged.Add;
        art.Dispose();
        screen.Dispose();
    }

    SkeletonData Read(string text) => SkeletonData.Read(art.File("house.solid", text));

    /// <summary>Draws the given source text, and returns the color at an offset from the drawing's origin.</summary>
    string ColorAt(int x, int y, string text, string skin = SkeletonData.DefaultSkin)
    {
        // The text is read anew for each call, and "house.solid" is overwritten. The skin must be
        // set before drawing, because it selects the images of the slots.
        var skeleton = new Skeleton(Read(text));
        skeleton.SetSkin(skin);
        var painter = new Painter(screen);
        screen.Clear(Color.Black);
        painter.Begin();
        skeleton.Draw(painter, Matrix3x2.CreateTranslation(200, 200), Color.White);
        painter.End();
        return screen.ColorAt(200 + x, 200 + y);
    }

    [Fact]
    public void A_drawing_is_centered_on_its_footprint_of_diamond_shaped_tiles()
    {
        var drawing = Read("size 2 2\nplate 0 0 0 2 2 leaf edge=no");
        // Two by two tiles measure 183 x 130 units around the origin, so a single tile is 91.5
        // wide and 65 high. The corners are rounded to halves to hide small deviations.
        Assert.Equal((new Vector2(-91.5f, -65), new Vector2(91.5f, 65)), (Round(drawing.Min), Round(drawing.Max)));

        static Vector2 Round(Vector2 corner) => new(MathF.Round(corner.X * 2) / 2, MathF.Round(corner.Y * 2) / 2);
    }

    /// <summary>
    /// A tile is 91.5 units wide, so a plain tree that covers x = 20 cannot reach x = 150, which
    /// only the doubled one does. Moved by one tile, the tree leaves x = 20 empty. The last case
    /// replaces the name of the drawing itself, since no drawing "plant" exists.
    /// </summary>
    [Theory]
    [InlineData("use tree 0 0 0", 20, 0, "#00ff00")]
    [InlineData("use tree 0 0 0 leaf=pink", 20, 0, "#ff00ff")]
    [InlineData("use tree 0 0 0 scale=2", 150, 0, "#00ff00")]
    [InlineData("use tree 0 0 0 stretch=1,1,2", 80, 20, "#00ff00")]
    [InlineData("use tree 1 0 0", 20, 0, "#000000")]
    [InlineData("like tree", 20, 0, "#00ff00")]
    [InlineData("use plant 0 0 0 plant=tree", 20, 0, "#00ff00")]
    public void A_drawing_can_contain_another_one_in_a_different_size_position_or_color(string text, int x, int y, string color) =>
        Assert.Equal(color, ColorAt(x, y, text));

    /// <summary>
    /// A thin post consists only of its rounded corners, without flat sides between them. It must not be black where the flat sides would
    /// be.
    /// </summary>
    [Fact]
    public void A_thin_post_is_lit_on_all_sides()
    {
        const string Post = "size 0 0 scale=8\nbox 0 0 0 0.1 1 0.1 leaf edge=no"; // The post is 72 pixels wide.
        // The points lie 8 pixels apart across the width of 72. An unlit part would be black, with
        // a green value of 0.
        Assert.All([12, 20, 28, 36, 44, 52, 60], x => Assert.True(Color.Parse(ColorAt(x, 100, Post)).G > 0.5f));
    }

    [Fact]
    public void A_slot_has_its_own_image_for_each_skin()
    {
        // One slot may appear several times if the skins differ, and one image may serve several
        // skins, here "ripe" and "old". The default skin has no image, so the background stays
        // black.
        const string Text = "slot crop 0 0 0 skin=young\nuse tree 0 0 0\nslot crop 0 0 0 skin=ripe,old\nuse tree 0 0 0 leaf=pink";
        Assert.Equal(["#000000", "#00ff00", "#ff00ff"], new[] { "default", "young", "old" }.Select(skin => ColorAt(20, 0, Text, skin)));
    }

    /// <summary>
    /// The slots are listed in their drawing order: the row Y1 comes before Y0, and X0 before X1
    /// within a row.
    /// </summary>
    [Fact]
    public void Each_tile_of_new_land_is_a_slot_named_after_its_position() =>
        Assert.Equal(["whole", "F0X0Y1", "F0X1Y1", "F0X0Y0", "F0X1Y0"],
            new Skeleton(Read("size 2 2\ntiles 2 2 tree")).Slots.Select(slot => slot.Name));

    [Theory]
    [InlineData("box 0 0 0 1 1 1 mauve", "there is no color \"mauve\"")]
    [InlineData("\nblob 1 2 3", "house, line 2 (blob 1 2 3): there is no shape")]
    [InlineData("box 0 0 leaf", "house, line 1")]
    [InlineData("slot a\nbox 0 0 0 1 1 1 leaf\nslot a", "the slot \"a\" is there already")]
    [InlineData("use house 0 0 0", "\"house\" uses itself")]
    [InlineData("like house", "\"house\" uses itself")]
    [InlineData("use moon 0 0 0", "there is no drawing \"moon\"")]
    [InlineData("# nothing", "empty")]
    public void The_error_for_an_invalid_drawing_names_the_cause(string text, string message)
    {
        // The result is not needed, because reading must not throw. Assert.Single also makes sure
        // that one mistake leads to one entry.
        Read(text);
        Assert.Contains(message, Assert.Single(logged).Text);
    }
}
