namespace Pellorin.Engine;

/// <summary>A texture of the atlas, with the free space that is left in it.</summary>
/// <remarks>
/// The texture is filled from the top. Only the lower outline of the filled area is remembered. Each new rectangle is placed where its
/// lower edge is highest.
/// </remarks>
sealed class AtlasPage(ITexture texture)
{
    readonly List<Step> skyline = [new(0, 0, texture.Width)];

    public ITexture Texture => texture;

    /// <summary>
    /// Reserves space for a rectangle and returns the position of its top left corner. Returns null if the texture has no space for it.
    /// </summary>
    public (int X, int Y)? Place(int width, int height)
    {
        var (best, bestY) = (-1, int.MaxValue);
        for (var i = 0; i < skyline.Count; i++)
            if (FindTop(i, width) is { } y && y < bestY && y + height <= texture.Height)
                (best, bestY) = (i, y);
        if (best < 0)
            return null;

        var x = skyline[best].X;
        skyline.Insert(best, new(x, bestY + height, width));
        RemoveCovered(best);
        return (x, bestY);
    }

    /// <summary>
    /// Returns the highest position at which a rectangle fits below the filled area, if its left edge is at the given step of the outline.
    /// Returns null if the rectangle is too wide.
    /// </summary>
    int? FindTop(int index, int width)
    {
        if (skyline[index].X + width > texture.Width)
            return null;
        var y = 0;
        for (var left = width; left > 0; left -= skyline[index++].Width)
            y = Math.Max(y, skyline[index].Y);
        return y;
    }

    /// <summary>Removes the parts of the outline that are covered by a new step.</summary>
    void RemoveCovered(int index)
    {
        var right = skyline[index].X + skyline[index].Width;
        while (index + 1 < skyline.Count && skyline[index + 1] is var next && next.X < right)
        {
            skyline.RemoveAt(index + 1);
            if (next.X + next.Width > right)
                skyline.Insert(index + 1, new(right, next.Y, next.X + next.Width - right));
        }
    }

    readonly record struct Step(int X, int Y, int Width);
}
