/*
 * Draws pictures, text and rectangles with a Painter and checks the result by reading pixels back
 * from a bitmap screen, by counting draw calls or by measuring allocated memory. Shapes are drawn
 * between Begin and End, and the pixels are read only after End. Coordinates start at the lower
 * left and y grows upward. xUnit creates a new instance for each test case, so screen, painter and
 * art are not shared between cases.
 */
using System.Numerics;

namespace Pellorin.Engine;

public sealed class PainterTests : IDisposable
{
    /// <summary>
    /// The two halves differ in color, so one pixel from each shows which way a picture is turned
    /// or mirrored.
    /// </summary>
    const string RedLeftGreenRight = "<rect width='10' height='20' fill='#f00'/><rect x='10' width='10' height='20' fill='#0f0'/>";

    readonly TestArt art = new();
    readonly BitmapGraphics screen = new();
    readonly Painter painter;

    public PainterTests() => painter = new(screen);

    public void Dispose()
    {
        art.Dispose();
        screen.Dispose();
    }

    [Fact]
    public void An_image_is_rotated_and_mirrored_around_its_pivot()
    {
        // The pivot is given in SVG coordinates, where y grows downward, so 0 20 is the lower left
        // corner. Drawn at (100, 100), the picture covers 100 to 120 in both directions.
        var sprite = PictureFile.Read(art.Svg("two", 20, 20, RedLeftGreenRight, "data-pivot=\"0 20\""));
        painter.Begin();
        painter.Draw(sprite, Matrix3x2.CreateTranslation(100, 100), Color.White);
        // The leftmost matrix applies first, so the picture is mirrored around its pivot and then
        // moved. It covers x from 180 to 200, with red on the right.
        painter.Draw(sprite, Matrix3x2.CreateScale(-1, 1) * Matrix3x2.CreateTranslation(200, 100), Color.White);
        // A quarter turn moves the point (x, y) to (-y, x). The picture then covers x from 280 to
        // 300, with red at y from 100 to 110 and green above it.
        painter.Draw(sprite, Matrix3x2.CreateRotation(MathF.PI / 2) * Matrix3x2.CreateTranslation(300, 100), Color.White);
        painter.End();

        Assert.Equal(["#ff0000", "#00ff00"], [screen.ColorAt(105, 110), screen.ColorAt(115, 110)]);
        Assert.Equal(["#ff0000", "#00ff00"], [screen.ColorAt(195, 110), screen.ColorAt(185, 110)]);
        Assert.Equal(["#ff0000", "#00ff00"], [screen.ColorAt(290, 105), screen.ColorAt(290, 115)]);
    }

    [Fact]
    public void A_frame_keeps_its_borders_when_it_is_stretched()
    {
        const string BlueInRed = "<rect width='20' height='20' fill='#f00'/><rect x='5' y='5' width='10' height='10' fill='#00f'/>";
        var frame = PictureFile.Read(art.Svg("frame", 20, 20, BlueInRed, "data-border=\"5\""));
        painter.Begin();
        // The picture grows tenfold in width and fivefold in height, but its border must stay 5
        // wide: red up to x = 55, and again from y = 145. A border that was stretched along would
        // reach x = 100 and make the pixel at 57 red.
        painter.Draw(frame, new(200, 100), Matrix3x2.CreateTranslation(50, 50), Color.White);
        painter.End();

        Assert.Equal(["#ff0000", "#0000ff"], [screen.ColorAt(53, 100), screen.ColorAt(57, 100)]);
        Assert.Equal(["#0000ff", "#ff0000"], [screen.ColorAt(150, 143), screen.ColorAt(150, 147)]);
    }

    /// <summary>
    /// A radial fill starts at the top and runs clockwise, or counterclockwise if reversed, so a
    /// quarter of it covers the upper right or the upper left. An amount of zero or NaN must draw
    /// nothing.
    /// </summary>
    [Theory]
    [InlineData(FillMethod.Horizontal, 0.5f, false, "lower left, upper left")]
    [InlineData(FillMethod.Horizontal, 0.5f, true, "upper right, lower right")]
    [InlineData(FillMethod.Vertical, 0.5f, false, "lower left, lower right")]
    [InlineData(FillMethod.Radial, 0.25f, false, "upper right")]
    [InlineData(FillMethod.Radial, 0.25f, true, "upper left")]
    [InlineData(FillMethod.Radial, 0.75f, false, "lower left, upper right, lower right")]
    [InlineData(FillMethod.Radial, 1, false, "lower left, upper left, upper right, lower right")]
    [InlineData(FillMethod.Horizontal, 0, false, "")]
    [InlineData(FillMethod.Vertical, float.NaN, false, "")]
    public void An_image_can_be_drawn_in_part(FillMethod method, float amount, bool reversed, string quarters)
    {
        var sprite = PictureFile.Read(art.Svg("full", 20, 20, "<rect width='20' height='20' fill='#fff'/>"));
        painter.Begin();
        painter.Draw(sprite, new(40, 40), new Fill(method, amount, reversed), Matrix3x2.Identity, Color.White);
        painter.End();

        (string Name, int X, int Y)[] all = [("lower left", 8, 8), ("upper left", 8, 32), ("upper right", 32, 32), ("lower right", 32, 8)];
        // The names come out in the order of the array, so the expected strings must list the
        // quarters in that order, too.
        var white = all.Where(quarter => screen.ColorAt(quarter.X, quarter.Y) == "#ffffff").Select(quarter => quarter.Name);
        Assert.Equal(quarters, string.Join(", ", white));
    }

    /// <summary>Popups open and close by changing their height only.</summary>
    [Fact]
    public void Text_that_is_only_scaled_vertically_changes_its_height()
    {
        var text = new TextLayout { Text = "H", FontSize = 80, Box = new(100, 100) };
        var normal = DesignSize.ScaleFor(screen);
        painter.Begin();
        painter.Draw(text, Matrix3x2.CreateScale(normal) * Matrix3x2.CreateTranslation(100, 100), Color.White);
        painter.Draw(text, Matrix3x2.CreateScale(normal, normal / 2) * Matrix3x2.CreateTranslation(300, 100), Color.White);
        painter.End();
        var (pixels, (width, height)) = (screen.ReadScreen(), screen.ScreenSize);
        // Without this check, text that is not drawn at all would pass the comparison below,
        // because both heights would be 0.
        Assert.InRange(HeightAt(100), 20, 100);
        Assert.Equal(HeightAt(100) / 2f, HeightAt(300), 2f);

        // Counts the pixel rows that have a bright pixel among the 100 columns from left on. Each
        // pixel takes four bytes, hence the factor.
        int HeightAt(int left) =>
            Enumerable.Range(0, height).Count(row => Enumerable.Range(left, 100).Any(x => pixels[(row * width + x) * 4] > 127));
    }

    [Fact]
    public void Shapes_with_the_same_texture_and_clip_need_only_one_draw_call()
    {
        var a = PictureFile.Read(art.Svg("a", 20, 20, RedLeftGreenRight));
        var b = PictureFile.Read(art.Svg("b", 30, 20, RedLeftGreenRight));
        var text = new TextLayout { Text = "12 gems", Box = new(200, 40) };
        painter.Begin();
        // The kinds of shapes alternate, so the 30 shapes can share a draw call only if images,
        // text and plain rectangles use the same texture.
        for (var i = 0; i < 10; i++)
        {
            painter.Draw(i % 2 == 0 ? a : b, Matrix3x2.CreateTranslation(i * 40, 100), Color.White);
            painter.Draw(text, Matrix3x2.CreateTranslation(i * 40, 200), Color.White);
            painter.DrawRectangle(new(10, 10), Matrix3x2.CreateTranslation(i * 40, 300), Color.White);
        }
        painter.End();
        Assert.Equal(1, screen.DrawCalls);

        painter.Begin();
        painter.Clip = new(0, 0, 100, 100);
        painter.DrawRectangle(new(200, 200), Matrix3x2.Identity, Color.White);
        painter.DrawRectangle(new(10, 10), Matrix3x2.CreateTranslation(500, 500), Color.White);
        // The clip is reset before End, yet the pixel at (150, 150) must stay black: a shape keeps
        // the clip that was set when it was drawn.
        painter.Clip = ClipRectangle.None;
        painter.End();
        Assert.Equal(2, screen.DrawCalls);
        Assert.Equal("#ffffff", screen.ColorAt(99, 99));
        Assert.Equal("#000000", screen.ColorAt(150, 150));
    }

    [Fact]
    public void Scaled_text_does_not_show_neighboring_pixels_of_the_atlas()
    {
        var text = new TextLayout { Text = "12 gems", Box = new(200, 40) };
        painter.Begin();
        // The nine scales run from 1.07 to 1.63, so the edges of the letters fall on many
        // different fractions of a pixel.
        for (var i = 1; i < 10; i++)
            painter.Draw(text, Matrix3x2.CreateScale(1 + i * 0.07f) * Matrix3x2.CreateTranslation(100, i * 70), Color.White);
        painter.End();

        // The text is white on black, so any color comes from outside its letters.
        Assert.DoesNotContain(screen.ReadScreen().Chunk(4), pixel => pixel[0] != pixel[1]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Joined_letters_of_translucent_text_do_not_overlap(bool isBold)
    {
        // The Persian letters beh, seen, beh, seen and beh, joined to a word, which a tatweel before the last letter lengthens.
        var text = new TextLayout { Text = "\u202e\ufe91\ufeb4\ufe92\ufeb4\u0640\ufe90\u202c", Box = new(300, 40), IsBold = isBold };
        painter.Begin();
        // The nine copies are shifted by 0 to 0.88 pixels, to test the joints at different
        // fractions of a pixel. A single layer of half transparent white on black gives about 128,
        // and a second layer on top of it 191.
        for (var i = 0; i < 9; i++)
            painter.Draw(text, Matrix3x2.CreateTranslation(100 + i * 0.11f, i * 50), Color.White.WithAlpha(0.5f));
        painter.End();
        // The letters are rounded to different fractions of a pixel, so a little of the overlap, which has the value 191, remains.
        Assert.InRange(screen.ReadScreen().Chunk(4).Max(pixel => pixel[0]), 128, 175);
    }

    /// <summary>Large letters start at whole pixels, so the distance between two letters can be longer than the first letter.</summary>
    [Fact]
    public void Joined_letters_of_large_translucent_text_have_no_gaps()
    {
        var text = new TextLayout { Text = "\u202e\ufe91\ufeb4\ufe92\ufeb4\ufe90\u202c", Box = new(300, 80), FontSize = 50 };
        for (var i = 0; i < 9; i++)
        {
            // All passes draw at nearly the same place, so pixels left over from the previous pass
            // could hide a gap.
            screen.Clear(Color.Black);
            painter.Begin();
            painter.Draw(text, Matrix3x2.CreateTranslation(100 + i * 0.11f, 100), Color.White.WithAlpha(0.9f));
            painter.End();
            // The index of a pixel modulo the width of the screen is its column. A column counts
            // as soon as one of its pixels is bright.
            var columns = screen.ReadScreen().Chunk(4).Index().Where(pixel => pixel.Item[0] > 100)
                .Select(pixel => pixel.Index % screen.ScreenSize.Width).Distinct().ToList();
            // Columns without a gap are as many as the distance from first to last plus one.
            // Columns 100, 101 and 103 would give 3 instead of 4.
            Assert.Equal(columns.Count, columns.Max() - columns.Min() + 1);
        }
    }

    [Fact]
    public void Drawing_the_same_frame_again_allocates_no_memory()
    {
        // This painter hides the field of the same name and has graphics of its own, so the bitmap
        // screen takes no part in the measurement.
        var painter = new Painter(new NoGraphics());
        var sprite = PictureFile.Read(art.Svg("frame", 20, 20, RedLeftGreenRight, "data-border=\"5\""));
        var text = new TextLayout { Text = "12 gems", Box = new(200, 40), Outline = new(2, Color.Black) };
        void Frame()
        {
            painter.Begin();
            painter.Draw(sprite, Matrix3x2.Identity, Color.White);
            painter.Draw(sprite, new(100, 50), Matrix3x2.CreateScale(1.3f), Color.White);
            painter.Draw(sprite, new(100, 50), new Fill(FillMethod.Radial, 0.7f), Matrix3x2.Identity, Color.White);
            painter.Draw(text, Matrix3x2.Identity, Color.White);
            painter.DrawRectangle(new(10, 10), Matrix3x2.Identity, Color.White);
            painter.End();
        }
        // The sprite and the text are created outside the measured action, so only the drawing
        // itself counts.
        Assert.Equal(0, Memory.AllocatedBy(() =>
        {
            for (var i = 0; i < 100; i++)
                Frame();
        }));
    }

    [Fact]
    public void Images_that_extend_beyond_a_soft_edge_fade_out()
    {
        var sprite = PictureFile.Read(art.Svg("two", 20, 20, RedLeftGreenRight));
        painter.Begin();
        // The fade reaches from y = 100 to 140. Both pictures cover y from 50 to 250, so they
        // cross all of it: full color at 145, about half at 120 and nothing at 98.
        painter.Clip = new(0, 100, 1000, 400) { Fading = new(Bottom: 40) };
        painter.Draw(sprite, new(200, 200), Matrix3x2.CreateTranslation(0, 50), Color.White);
        // The mirrored picture covers x from 300 to 500 with red on the right, so the four sampled
        // columns are red, green, green and red.
        painter.Draw(sprite, new(200, 200), Matrix3x2.CreateScale(-1, 1) * Matrix3x2.CreateTranslation(500, 50), Color.White);
        painter.End();

        Assert.Equal(["#ff0000", "#00ff00", "#00ff00", "#ff0000"], Colors(145));
        Assert.All(Colors(120).Index(), color => Assert.Matches(color.Index is 0 or 3 ? "#[78].0000" : "#00[78].00", color.Item));
        Assert.Equal(Enumerable.Repeat("#000000", 4), Colors(98));

        string[] Colors(int y) => [.. new[] { 50, 150, 350, 450 }.Select(x => screen.ColorAt(x, y))];
    }
}
