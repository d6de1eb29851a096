namespace Pellorin.Engine;

/// <summary>
/// Everything is designed for a screen of 1280 x 720. Another screen shows at least that much, as large as it can; what a
/// wider or higher one has left over is more room. One that is higher than wide shows at least 800 x 1280, so that nothing
/// gets tiny there.
/// </summary>
public static class DesignSize
{
    public const float Width = 1280;
    public const float Height = 720;

    const float WidthOfHighScreen = 800;

    /// <summary>The pixels of a design unit.</summary>
    public static float ScaleFor(IGraphics graphics)
    {
        var (width, height) = graphics.ScreenSize;
        var scale = height > width
            ? Math.Min(width / WidthOfHighScreen, height / Width)
            : Math.Min(width / Width, height / Height);
        return Math.Max(0.1f, scale);
    }
}
