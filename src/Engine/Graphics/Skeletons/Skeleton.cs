using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// An animated figure, such as a building or an animal, in its current state: its skin, its colors and the poses of its parts.
/// </summary>
public sealed class Skeleton
{
    readonly Slot[] slots;

    public Skeleton(SkeletonData data)
    {
        Data = data;
        slots = [.. data.Slots.Select(slot => new Slot(slot))];
        SetSkin(SkeletonData.DefaultSkin);
        Poses = new Pose[slots.Length];
        Poses.AsSpan().Fill(Pose.AsDrawn);
        Arrange();
    }

    public SkeletonData Data { get; }

    /// <summary>The parts of the figure, in the order in which they are drawn.</summary>
    public IReadOnlyList<Slot> Slots => slots;

    public string Skin { get; private set; } = "";

    /// <summary>The tint of the whole figure.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>The horizontal scale. A negative value mirrors the figure.</summary>
    public float ScaleX { get; set; } = 1;

    internal Pose[] Poses { get; }

    /// <summary>
    /// Changes the skin of the figure, which selects the images of its parts, and returns whether the figure has this skin.
    /// </summary>
    /// <remarks>If the figure does not have the skin, it keeps the old one.</remarks>
    public bool SetSkin(string name)
    {
        if (!Data.HasSkin(name))
            return false;
        Skin = name;
        foreach (var slot in slots)
            (slot.Picture, slot.Fit) = (slot.Data.PictureFor(name), null);
        return true;
    }

    /// <summary>
    /// Resets the colors and images of all parts of the figure, but not their positions, because the animations set these again in each
    /// step.
    /// </summary>
    public void SetToSetupPose()
    {
        foreach (var slot in slots)
            slot.Color = Color.White;
        SetSkin(Skin);
    }

    public Slot? FindSlot(string name) => Array.Find(slots, slot => slot.Name == name);

    /// <summary>Moves the parts of the figure to the positions that the current animations require.</summary>
    public void Arrange()
    {
        foreach (var i in Data.ParentsFirst)
        {
            var slot = slots[i];
            ref readonly var pose = ref Poses[i];
            slot.PoseColor = pose.Color;
            var parent = slots[slot.Data.Parent];
            slot.Placement = slot == parent
                ? PlacementOf(pose, slot.Data.Pivot)
                : PlacementOf(pose, slot.Data.Pivot - parent.Data.Pivot) * parent.Placement;
        }
    }

    /// <summary>Draws the figure in the given tint, with its origin at the origin of the placement.</summary>
    /// <remarks>The placement converts drawing units to pixels.</remarks>
    public void Draw(Painter painter, in Matrix3x2 placement, in Color tint)
    {
        var whole = ScaleX == 1 ? placement : Matrix3x2.CreateScale(ScaleX, 1) * placement;
        var color = tint * Color * slots[0].Color * slots[0].PoseColor;
        var pixelsPerUnit = Painter.ScaleOf(placement);
        foreach (var slot in slots.AsSpan(1))
        {
            var own = color * slot.Color * slot.PoseColor;
            if (slot.Picture != null && own.A > 0)
                painter.Draw(slot.Picture.As(Data.Look), slot.PicturePlacement * whole, own, pixelsPerUnit);
        }
    }

    /// <summary>Whether the figure is visible at the given point, which is measured from the figure's origin.</summary>
    /// <remarks>The overall tint is ignored, so that a pale building under construction can still be touched.</remarks>
    internal bool Covers(Vector2 point)
    {
        point.X /= ScaleX;
        foreach (var slot in slots.AsSpan(1))
            if (slot.Picture != null && slot.Color.A * slot.PoseColor.A > 0.5f && Matrix3x2.Invert(slot.PicturePlacement, out var back)
                && slot.Picture.Covers(Vector2.Transform(point, back)))
                return true;
        return false;
    }

    static Matrix3x2 PlacementOf(in Pose pose, Vector2 pivot)
    {
        var placement = pose.Scale == Vector2.One ? Matrix3x2.Identity : Matrix3x2.CreateScale(pose.Scale);
        if (pose.Turn != 0)
            placement *= Matrix3x2.CreateRotation(pose.Turn * MathF.PI / 180);
        placement.Translation = pivot + pose.Move;
        return placement;
    }
}

/// <summary>A part of a skeleton that moves on its own, with its current image, color and position.</summary>
public sealed class Slot
{
    internal Slot(SlotData data) => Data = data;

    public string Name => Data.Name;
    public Color Color { get; set; } = Color.White;

    /// <summary>The current image of this part of the figure, or null if the current skin does not show the part.</summary>
    public Sprite? Picture { get; internal set; }

    internal SlotData Data { get; }

    /// <summary>The transformation from the pivot of this part to the origin of the whole figure.</summary>
    internal Matrix3x2 Placement { get; set; }

    /// <summary>The transformation from the current image to this part, or null if the image is the part's own.</summary>
    internal Matrix3x2? Fit { get; set; }

    internal Matrix3x2 PicturePlacement => Fit is { } fit ? fit * Placement : Placement;

    internal Color PoseColor { get; set; }

    /// <summary>Shows another image in place of the current one, with the same middle and about the same size.</summary>
    /// <remarks>The part gets its own image back when the skin is set again.</remarks>
    public void Replace(Sprite image)
    {
        if (Picture is not { } old)
            return;
        var scale = Math.Max(old.Size.X, old.Size.Y) / Math.Max(image.Size.X, image.Size.Y);
        Fit = Matrix3x2.CreateTranslation(image.Pivot - image.Size / 2) * Matrix3x2.CreateScale(scale)
            * Matrix3x2.CreateTranslation(old.Size / 2 - old.Pivot);
        Picture = image;
    }
}
