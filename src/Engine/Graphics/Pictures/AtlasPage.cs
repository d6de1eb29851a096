namespace Pellorin.Engine;

/// <summary>
/// One texture being filled from the top. It remembers only its skyline, the lower edge of what is placed, and puts each
/// rectangle where it ends highest.
/// </summary>
sealed class AtlasPage(ITexture texture)
{
    readonly List<Step> skyline = [new(0, 0, texture.Width)];

    public ITexture Texture => texture;

    public (int X, int Y)? Place(int width, int height)
    {
        var (best, bestY) = (-1, int.MaxValue);
        for (var i = 0; i < skyline.Count; i++)
            if (FloorAt(i, width) is { } y && y < bestY && y + height <= texture.Height)
                (best, bestY) = (i, y);
        if (best < 0)
            return null;

        var x = skyline[best].X;
        skyline.Insert(best, new(x, bestY + height, width));
        CutBehind(best);
        return (x, bestY);
    }

    /// <summary>How far down a rectangle must go that begins at a step and may cover the next ones.</summary>
    int? FloorAt(int index, int width)
    {
        if (skyline[index].X + width > texture.Width)
            return null;
        var y = 0;
        for (var left = width; left > 0; left -= skyline[index++].Width)
            y = Math.Max(y, skyline[index].Y);
        return y;
    }

    void CutBehind(int index)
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
