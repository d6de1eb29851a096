namespace Pellorin.Engine;

/// <summary>One of the large textures that contain many images, with a record of its free space.</summary>
/// <remarks>
/// The texture is filled from the top. Only the lower outline of the filled area is remembered. Each new rectangle is placed where its
/// lower edge is highest.
/// </remarks>
sealed class AtlasPage(ITexture texture)
{
    readonly List<Step> skyline = [new(0, 0, texture.Width)];

    public ITexture Texture => texture;

    /// <summary>
    /// Reserves space for an image and returns the position of its top left corner, or null if the texture has no space for it.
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
    /// Returns the highest free position for an image whose left edge is at the given section of <see cref="skyline"/>, the lower outline
    /// of the filled area. Null if the image would extend beyond the right edge of the texture.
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

    /// <summary>
    /// Removes or shortens the sections of <see cref="skyline"/>, the lower outline of the filled area, that are covered by the new section
    /// with the given index.
    /// </summary>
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
