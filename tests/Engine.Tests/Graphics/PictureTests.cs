/*
 * These tests cover how images are found, read, rasterized and packed into textures, and how
 * colors are parsed from text. Most of them write small SVG files through TestArt, read them as
 * sprites, and draw them with a Painter between Begin and End. Recorder stands at the other end as
 * both the graphics device and the texture, so a test can tell from its counters whether an image
 * was rasterized again. The test of the shared texture uses a BitmapGraphics instead, because it
 * must look at real pixels. The log entries come from the base class TestApp, and each test has
 * its own art folder, which Dispose deletes.
 */
using System.Numerics;

namespace Pellorin.Engine;

public sealed class PictureTests : TestApp
{
    readonly TestArt art = new();

    public override void Dispose()
    {
        art.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_sprite_sheet_finds_sprites_by_exact_name_and_logs_a_missing_one_once()
    {
        art.Svg("gem", 10, 10, "");
        var sheet = new SpriteSheet(art.Folder);
        Assert.Equal(new Vector2(10, 10), sheet.Get("gem")!.Size);
        Assert.Empty(Logged);
        // The name differs from the file only in its capital letter, so this lookup must fail. The
        // second lookup fails as well but must add nothing to the log, which Assert.Single checks.
        Assert.Null(sheet.Get("Gem"));
        Assert.Null(sheet.Get("Gem"));
        Assert.Contains("\"Gem\"", Assert.Single(Logged).Text);
    }

    [Theory]
    [InlineData("bad.svg", "<svg")]
    [InlineData("bad.svg", "<svg xmlns=\"http://www.w3.org/2000/svg\"/>")]
    [InlineData("bad.svg", "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 9 9\" data-border=\"wide\"/>")]
    [InlineData("bad.png", "no picture")]
    public void A_broken_image_file_is_logged_by_name_and_shows_a_placeholder(string file, string content)
    {
        art.File(file, content);
        // Reading must not throw and Get must not return null. The cases are XML that is cut off,
        // an SVG without a size, a border that is no number, and a PNG file that contains plain
        // text.
        Assert.True(new SpriteSheet(art.Folder).Get("bad")!.Size.X > 10);
        Assert.Contains(file, Assert.Single(Logged).Text);
    }

    [Fact]
    public void Images_are_rasterized_again_when_the_size_of_the_window_has_changed()
    {
        var graphics = new Recorder();
        var painter = new Painter(graphics);
        var sprite = PictureFile.Read(art.Svg("gem", 100, 100, "<circle r='9'/>"));
        // Draws the image in one frame and returns the width of its upload. Begin is called twice
        // in a row, so a frame that is begun again must not disturb the result.
        int PixelsWide()
        {
            painter.Begin();
            painter.Begin();
            painter.Draw(sprite, Matrix3x2.CreateScale(DesignSize.ScaleFor(graphics)), Color.White);
            painter.End();
            return graphics.LastWidth;
        }
        // At 1280 x 720 the scale is 1, so 100 units become 100 pixels, and up to two more are
        // accepted. A screen of 3840 x 2160 is three times as large in both directions, which
        // gives 300.
        Assert.InRange(PixelsWide(), 100, 102);
        graphics.ScreenSize = (3840, 2160);
        Assert.InRange(PixelsWide(), 300, 302);
    }

    [Fact]
    public async Task Prepared_images_are_not_rasterized_again_when_they_are_drawn()
    {
        var graphics = new Recorder();
        App.Start(new Platform { Graphics = graphics });
        // The widths run from 50 to 89, above the 40 pixels from which the recorder counts an
        // upload, so 40 images must give a count of 40.
        for (var i = 0; i < 40; i++)
            art.Svg("p" + i, 50 + i, 50, "<circle r='9'/>");
        var sheet = new SpriteSheet(art.Folder);
        // The additional name has no image, and the preparation must complete in spite of it.
        var ready = sheet.Prepare(sheet.Names.Append("none"), pixelsPerUnit: 1);
        // The preparation advances while frames run, so the test has to run them itself. Awaiting
        // the completed task afterwards rethrows an exception that IsCompleted alone would not
        // reveal.
        while (!ready.IsCompleted)
            App.Frame();
        await ready;
        Assert.Equal(40, graphics.Pictures);

        // The scale of 1 matches the prepared pixelsPerUnit. Another scale could need new pixels
        // and raise the count.
        foreach (var sprite in sheet.All)
            App.Painter.Draw(sprite, Matrix3x2.Identity, Color.White);
        Assert.Equal(40, graphics.Pictures);
    }

    [Fact]
    public void In_a_new_scale_only_a_few_images_are_rasterized_in_each_frame()
    {
        const int Count = 30;
        // Each upload sleeps for 5 milliseconds, which makes rasterizing slow enough for a limit
        // per frame to take effect.
        var graphics = new Recorder { UpdateMilliseconds = 5 };
        var painter = new Painter(graphics);
        var sprites = Enumerable.Range(0, Count).Select(i => PictureFile.Read(art.Svg("p" + i, 100, 100, "<circle r='9'/>"))).ToList();
        int PicturesAfterFrame(float scale)
        {
            painter.Begin();
            foreach (var sprite in sprites)
                painter.Draw(sprite, Matrix3x2.CreateScale(scale), Color.White);
            painter.End();
            return graphics.Pictures;
        }
        // In the first frame there are no older pixels to show instead, so all 30 images have to
        // be rasterized at once.
        Assert.Equal(Count, PicturesAfterFrame(1));
        // The total must climb from 30 to 60 in steps of at most two per frame. The recorder
        // counts only widths above 40, while 100 units at a scale of 0.3 cover 30 pixels, so the
        // loop ends only if the images are rasterized larger than they appear.
        for (var (frame, before) = (0, Count); before < 2 * Count; frame++)
        {
            var now = PicturesAfterFrame(0.3f);
            Assert.InRange(now - before, 0, 2);
            Assert.True(frame < 2000, "The images are not rasterized in the new scale.");
            // A frame without progress is followed by a short pause, so that the limit of 2000
            // frames is not used up before any time has passed.
            if (now == before)
                Thread.Sleep(1);
            before = now;
        }
    }

    [Fact]
    public void A_full_texture_atlas_is_emptied_and_its_text_is_rendered_again()
    {
        var graphics = new Recorder();
        var painter = new Painter(graphics);
        var text = new TextLayout { Text = "M", FontSize = 100, Box = new(200, 200) };
        var file = art.Svg("large", 2000, 2000, "<circle r='9'/>");
        var images = Enumerable.Range(0, 17).Select(_ => PictureFile.Read(file)).ToList(); // They need more than the atlas may contain.
        // Returns the total since the start of the test, not the number of this frame, so the
        // expected values below add up.
        int PicturesAfterFrame(params IEnumerable<Sprite> drawn)
        {
            painter.Begin();
            painter.Draw(text, Matrix3x2.Identity, Color.White);
            foreach (var image in drawn)
                painter.Draw(image, Matrix3x2.Identity, Color.White);
            painter.End();
            return graphics.Pictures;
        }
        // The letter is rasterized in the first frame and must then stay in the atlas, however
        // many frames follow.
        for (var frame = 0; frame < 600; frame++)
            Assert.Equal(1, PicturesAfterFrame());
        // Two images of 2000 pixels cannot share a texture of 2048. Reading the file 17 times
        // gives 17 separate sprites, so the total is 1 + 17 = 18. The next frame shows only the
        // text and reaches 19, because its letter was lost when the atlas was emptied.
        Assert.Equal(1 + images.Count, PicturesAfterFrame(images));
        Assert.Equal(1 + images.Count + 1, PicturesAfterFrame());
    }

    [Fact]
    public void Many_images_share_a_texture_without_overlapping()
    {
        using var screen = new BitmapGraphics();
        var painter = new Painter(screen);
        var random = new Random(7);
        // Each picture gets a color of its own, from "#14ff80" for 0 to "#db3880" for 199, so a
        // wrong pixel reveals a mix-up. The pivot puts the upper left corner at the drawing
        // position, and the fixed seed repeats the same sizes.
        var pictures = Enumerable.Range(0, 200).Select(i =>
        {
            var color = $"#{i + 20:x2}{255 - i:x2}80";
            var shape = $"<rect width='100' height='100' fill='{color}'/>";
            var file = art.Svg("p" + i, random.Next(5, 60), random.Next(5, 70), shape, "data-pivot=\"0 0\"");
            return (Color: color, Sprite: PictureFile.Read(file));
        }).ToList();
        // The cells of 62 x 71 pixels are larger than the largest picture of 59 x 69, so pictures
        // cannot cover each other on the screen. Twenty columns take 1240 of 1280 pixels, and ten
        // rows 710 of 720. Picture 21, for example, is at (62, 648).
        Vector2 At(int i) => new(i % 20 * 62, 719 - i / 20 * 71);

        painter.Begin();
        for (var i = 0; i < pictures.Count; i++)
            painter.Draw(pictures[i].Sprite, Matrix3x2.CreateTranslation(At(i)), Color.White);
        painter.End();

        // A single draw call is possible only if all pictures are in the same texture. The pixels
        // just inside two opposite corners then show whether a neighbor in that texture has
        // overwritten a picture.
        Assert.Equal(1, screen.DrawCalls);
        for (var i = 0; i < pictures.Count; i++)
        {
            var (at, size) = (At(i), pictures[i].Sprite.Size);
            Assert.Equal(pictures[i].Color, screen.ColorAt((int)at.X + 1, (int)at.Y - 2));
            Assert.Equal(pictures[i].Color, screen.ColorAt((int)(at.X + size.X) - 2, (int)(at.Y - size.Y) + 1));
        }
    }

    /// <summary>
    /// With eight digits the last pair is alpha, so "#00ff0000" is a green that is fully
    /// transparent.
    /// </summary>
    [Theory]
    [InlineData("#ff0000", 1, 0, 0, 1)]
    [InlineData("#f00", 1, 0, 0, 1)]
    [InlineData("#00ff0000", 0, 1, 0, 0)]
    [InlineData("Red", 1, 0, 0, 1)]
    public void Colors_are_parsed_from_text(string text, float r, float g, float b, float a) =>
        Assert.Equal(new Color(r, g, b, a), Color.Parse(text));

    /// <summary>
    /// Four digits are not accepted as a short form with alpha. "Window" is a system color in .NET,
    /// so a lookup among the names of .NET alone would accept it.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("#ff00")]
    [InlineData("#gggggg")]
    [InlineData("bluish")]
    [InlineData("Window")]
    public void Invalid_colors_are_rejected(string text) => Assert.False(Color.TryParse(text, out _));

    /// <summary>
    /// Counts the images of more than 40 pixels in width that are copied to a texture, and keeps the width of the last image.
    /// </summary>
    sealed class Recorder : IGraphics, ITexture
    {
        public (int Width, int Height) ScreenSize { get; set; } = (1280, 720);
        public int Width => 2048;
        public int Height => 2048;
        public int LastWidth { get; private set; }
        public int Pictures { get; private set; }
        public int UpdateMilliseconds { get; init; }

        /// <summary>
        /// Every texture is the recorder itself, so uploads to different textures end up in the
        /// same counters.
        /// </summary>
        public ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => this;

        /// <summary>
        /// LastWidth also changes for narrow uploads that Pictures ignores, so a test that reads it
        /// must make its own image the last upload.
        /// </summary>
        public void Update(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
        {
            LastWidth = width;
            Pictures += width > 40 ? 1 : 0;
            Thread.Sleep(UpdateMilliseconds);
        }

        public void DrawQuads(ITexture texture, ReadOnlySpan<Corner> corners, in ClipRectangle clip) { }

        public ITexture CopyBlurred(bool replaces) => this;

        public byte[] ReadScreen() => [];

        public void Dispose() { }
    }
}
