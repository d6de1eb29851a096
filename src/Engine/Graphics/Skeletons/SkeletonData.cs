using System.Numerics;
using Svg;

namespace Pellorin.Engine;

/// <summary>The drawing of a figure that can be animated, divided into parts that move on their own (slots).</summary>
/// <remarks>
/// A drawing in the .solid format lists its slots. In an SVG file, each named group is a slot and can have additional attributes.
/// <c>data-pivot="x y"</c> is the point around which it rotates. <c>data-parent="body"</c> is the slot that it moves with.
/// <c>data-skin="level-1 level-2"</c> lists the only skins that show it. Several groups with different skins can share a slot with
/// <c>data-slot="flag"</c>. The file's origin is the point that is placed at the object's position. A <see cref="MotionLibrary"/> contains
/// the animations, in which the slot "whole" is the entire figure.
/// </remarks>
public sealed class SkeletonData
{
    public const string DefaultSkin = "default";

    readonly MotionLibrary motions;
    readonly Dictionary<string, BoundMotion> bound = [];
    readonly HashSet<string> skins;

    SkeletonData(string name, MotionLibrary motions)
    {
        Name = name;
        this.motions = motions;
        skins = [DefaultSkin];
        Slots = [new("whole")];
    }

    SkeletonData(string name, MotionLibrary motions, SolidPicture picture) : this(name, motions)
    {
        (Min, Max) = (new(picture.Min.X, -picture.Max.Y), new(picture.Max.X, -picture.Min.Y));
        foreach (var slot in picture.Slots)
            if (SolidPicture.Of(slot) is { } drawing)
                Add(slot.Name, new(slot.Pivot.X, -slot.Pivot.Y), slot.Parent, slot.Skins, drawing);
        FindParents();
    }

    SkeletonData(string name, MotionLibrary motions, VectorFile file) : this(name, motions)
    {
        (Min, Max) = (-file.Origin, file.Size - file.Origin);
        var groups = file.Root.Children.OfType<SvgGroup>().Where(group => group.ID != null).ToList();
        if (groups.Count == 0)
            throw new InvalidDataException("It has no named groups.");
        // The SVG library prepares everything in the file for each slot, even hidden groups. Removing the other groups saves this work.
        foreach (var group in groups)
            file.Root.Children.Remove(group);
        foreach (var group in groups)
        {
            file.Root.Children.Add(group);
            var attributes = group.CustomAttributes;
            var slot = attributes.GetValueOrDefault("data-slot", group.ID);
            // Images that share a slot rotate around the pivot of the first of them.
            var pivot = Slots.Find(other => other.Name == slot)?.Pivot ?? (file.Point(group, "data-pivot") ?? file.Origin) - file.Origin;
            Add(slot, pivot, attributes.GetValueOrDefault("data-parent"),
                attributes.GetValueOrDefault("data-skin", "").Split(' ', StringSplitOptions.RemoveEmptyEntries),
                new(file.Size, file.Shapes()) { Pivot = pivot + file.Origin, Trims = true });
            file.Root.Children.Remove(group);
        }
        FindParents();
    }

    SkeletonData(SkeletonData other, Look look)
    {
        (Name, motions, skins, Min, Max) = (other.Name, other.motions, other.skins, other.Min, other.Max);
        (Slots, ParentsFirst, Look) = (other.Slots, other.ParentsFirst, look);
    }

    public string Name { get; }

    public Look Look { get; }

    /// <summary>The lower left corner of the drawing, measured from its origin in drawing units, with y upwards.</summary>
    public Vector2 Min { get; private init; }

    /// <summary>The upper right corner of the drawing, measured from its origin in drawing units, with y upwards.</summary>
    public Vector2 Max { get; private init; }

    /// <summary>The parts of the figure in the order in which they are drawn.</summary>
    /// <remarks>The first part stands for the whole figure and has no image.</remarks>
    internal List<SlotData> Slots { get; }

    /// <summary>The indices of the figure's parts, sorted so that each part comes after the part to which it is attached.</summary>
    internal int[] ParentsFirst { get; private set; } = [];

    /// <summary>
    /// Reads an animated figure from a .solid or SVG file, or returns a conspicuous pink placeholder if the file is invalid.
    /// </summary>
    /// <remarks>The error is logged. An SVG file without named groups is also invalid.</remarks>
    public static SkeletonData Read(string path, MotionLibrary? motions = null)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        try
        {
            return path.EndsWith(".solid")
                ? new(name, motions ?? MotionLibrary.Empty, SolidDrawing.Read(path))
                : new(name, motions ?? MotionLibrary.Empty, VectorFile.Read(path));
        }
        catch (Exception error)
        {
            Log.Error(error, $"reading the skeleton {path}");
            var sprite = new Sprite(name, PictureFile.Placeholder);
            var data = new SkeletonData(name, MotionLibrary.Empty) { Min = -sprite.Pivot, Max = sprite.Size - sprite.Pivot };
            data.Slots.Add(new("body") { Pictures = { new([], sprite) } });
            data.FindParents();
            return data;
        }
    }

    /// <summary>Returns the same figure in another variant, such as the white silhouette that forms an outline behind the figure.</summary>
    public SkeletonData As(Look look) => new(this, look);

    public bool HasSkin(string name) => skins.Contains(name);

    public bool HasAnimation(string name) => motions.Find(Name, name) != null;

    /// <summary>Returns the animation with the given name, prepared for the parts of this figure.</summary>
    /// <remarks>If there is no such animation, logs a warning and returns one that lasts a second and moves nothing.</remarks>
    internal BoundMotion MotionOf(string name)
    {
        if (bound.TryGetValue(name, out var known))
            return known;
        var motion = motions.Find(Name, name);
        if (motion == null)
        {
            Log.Warning($"The skeleton {Name} has no motion \"{name}\".");
            motion = Motion.None with { Duration = 1 };
        }
        var lines = from line in motion.Lines
                    from slot in Enumerable.Range(0, Slots.Count)
                    where MotionLibrary.Fits(line.Slot, Slots[slot].Name)
                    select (slot, line);
        return bound[name] = new(motion.Duration, [.. lines]);
    }

    void Add(string name, Vector2 pivot, string? parent, string[] own, Drawing drawing)
    {
        var slot = Slots.Find(slot => slot.Name == name);
        if (slot == null)
            Slots.Add(slot = new(name) { Pivot = pivot, ParentName = parent });
        skins.UnionWith(own);
        slot.Pictures.Add(new(own, new($"{Name}/{name}", drawing)));
    }

    /// <summary>Determines the parent of each part of the figure, which is the part to which it is attached.</summary>
    void FindParents()
    {
        foreach (var slot in Slots)
            slot.Parent = slot.ParentName == null ? 0
                : Slots.FindIndex(other => other.Name == slot.ParentName) is >= 0 and var found ? found
                : throw new InvalidDataException($"The slot {slot.Name} moves with {slot.ParentName}, which is none.");
        ParentsFirst = [.. Enumerable.Range(0, Slots.Count).OrderBy(Depth)];
    }

    /// <summary>
    /// Returns the level of a part in the hierarchy of the figure: 0 for the whole figure, 1 for a part that is attached to it, and so on.
    /// </summary>
    /// <remarks>This number determines the order of <see cref="ParentsFirst"/>.</remarks>
    int Depth(int slot)
    {
        var depth = 0;
        for (var at = slot; at > 0; at = Slots[at].Parent)
            if (++depth > Slots.Count)
                throw new InvalidDataException($"The slot {Slots[slot].Name} moves with itself.");
        return depth;
    }
}

/// <summary>A part of an animated figure that moves on its own, with its images for the different skins.</summary>
sealed class SlotData(string name)
{
    public string Name => name;
    public List<SlotPicture> Pictures { get; } = [];

    /// <summary>The point around which this part of the figure rotates, measured from the drawing's origin, with y upwards.</summary>
    public Vector2 Pivot { get; init; }

    /// <summary>The name of the part to which this part is attached, or null if it is attached to the whole figure.</summary>
    public string? ParentName { get; init; }

    /// <summary>The index of the part to which this part is attached, so that both move together.</summary>
    public int Parent { get; set; }

    /// <summary>Returns the image of this part in the given skin, or null if the skin does not show this part.</summary>
    public Sprite? PictureFor(string skin) =>
        (Pictures.Find(picture => picture.Skins.Contains(skin)) ?? Pictures.Find(picture => picture.Skins.Length == 0))?.Sprite;
}

/// <summary>An image for one part of a figure, with the names of the skins that use this image.</summary>
/// <remarks>Without names, the image is used by all skins that have no image of their own for this part.</remarks>
sealed record SlotPicture(string[] Skins, Sprite Sprite);

/// <summary>An animation whose movements refer to the parts of one figure by their indices.</summary>
sealed record BoundMotion(float Duration, (int Slot, SlotMotion Line)[] Lines);
