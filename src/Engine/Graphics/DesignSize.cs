namespace Pellorin.Engine;

/// <summary>The window size for which all layouts are designed (1280 x 720 design units), and its conversion to screen pixels.</summary>
/// <remarks>
/// A window shows at least this area, as large as possible; a wider or higher window has additional space. A window that is higher than
/// wide shows at least 800 x 1280 design units, so that nothing becomes tiny.
/// </remarks>
public static class DesignSize
{
    public const float Width = 1280;
    public const float Height = 720;

    const float WidthOfHighScreen = 800;

    /// <summary>Returns how many screen pixels one design unit covers at the current size of the window.</summary>
    public static float ScaleFor(IGraphics graphics)
    {
        var (width, height) = graphics.ScreenSize;
        var scale = height > width
            ? Math.Min(width / WidthOfHighScreen, height / Width)
            : Math.Min(width / Width, height / Height);
        return Math.Max(0.1f, scale);
    }
}
