/*
 * Checks two unrelated helpers: the log viewer, which must shorten a log to fit into a link, and
 * the image filters of CustomImageProcess, whose results are compared pixel by pixel.
 */
using static Pellorin.Core.CustomImageProcess;

namespace Pellorin.Core;

public class LogViewerTests : GameTest
{
    [Fact]
    public void A_long_log_is_shortened_to_its_end_to_fit_into_a_link()
    {
        var (text, view) = (new Label(), new ScrollView());
        var log = new LogViewer(view, text);
        App.Scenes.Open.Last().Add(new SceneObject("Log", new Box(300, 300)) { view, log, new SceneObject("Text", Box.Top()) { text } });
        // Each of the four Persian letters takes six characters when percent-encoded, so 300 lines
        // need over 7000, and the limit must count encoded text.
        for (var i = 0; i < 300; i++)
            log.AddToLog($"خطای {i}", "black");
        log.SendLog();
        var link = ((NoDevice)App.Platform.Device).OpenedLinks.Single();
        Assert.InRange(link.Length, 1500, 2000);
        Assert.Contains("299%0a", link);
    }

    [Fact]
    public void Image_filters_calculate_the_expected_pixels()
    {
        Assert.Equal([new(1, 0.95f, 0.82f, 1), new(0, 0, 0, 0.5f)], SetSepia([Color.White, new(0, 0, 0, 0.5f)]).Select(Round));
        // The mean of 1, 0.5 and 0 is 0.5, so the channels have equal weight. Grayscale and
        // negative make pixels opaque, while sepia keeps their alpha.
        Assert.Equal(new Color(0.5f, 0.5f, 0.5f, 1), SetGrayscale([new(1, 0.5f, 0, 0.5f)])[0]);
        Assert.Equal(new Color(0, 1, 0.5f, 1), SetNegative([new(1, 0, 0.5f, 0)])[0]);
        var image = Enumerable.Range(0, 25).Select(i => new Color(i, 0, 0, 1)).ToArray();
        // Each 2x2 block takes the color of its lower right pixel: the first one that of row 1,
        // column 1, which is 6. At the edge the position is clamped, so column 5 becomes 4 and
        // gives 9.
        Assert.Equal([6, 6, 8, 8, 9], SetPixelate(image, 5, 2).Take(5).Select(pixel => (int)pixel.R));
        Assert.Equal([21, 21, 23, 23, 24], SetPixelate(image, 5, 2).Skip(20).Select(pixel => (int)pixel.R));
    }

    static Color Round(Color color) =>
        new(MathF.Round(color.R, 3), MathF.Round(color.G, 3), MathF.Round(color.B, 3), MathF.Round(color.A, 3));
}
