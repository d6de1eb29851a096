using System.Numerics;
using Svg;

namespace Pellorin.Engine;

/// <summary>
/// A drawing that can move: a list of solids with its slots, or an SVG whose named groups are the slots. A group may say
/// <c>data-pivot="x y"</c>, the point that it turns around; <c>data-parent="body"</c>, the slot that it moves with;
/// <c>data-skin="level-1 level-2"</c>, the only skins that show it; and <c>data-slot="flag"</c> where several groups with
/// different skins share a slot. The file's origin is the point that stands in the world. How it moves is in the motions,
/// where the slot "whole" is all of it.
/// </summary>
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
        TieSlots();
    }

    SkeletonData(string name, MotionLibrary motions, VectorFile file) : this(name, motions)
    {
        (Min, Max) = (-file.Origin, file.Size - file.Origin);
        var groups = file.Root.Children.OfType<SvgGroup>().Where(group => group.ID != null).ToList();
        if (groups.Count == 0)
            throw new InvalidDataException("It has no named groups.");
        // taken out and not only hidden, since all that is in the file would be made ready for each slot
        foreach (var group in groups)
            file.Root.Children.Remove(group);
        foreach (var group in groups)
        {
            file.Root.Children.Add(group);
            var attributes = group.CustomAttributes;
            var slot = attributes.GetValueOrDefault("data-slot", group.ID);
            // pictures of one slot turn around the point that the first one tells
            var pivot = Slots.Find(other => other.Name == slot)?.Pivot ?? (file.Point(group, "data-pivot") ?? file.Origin) - file.Origin;
            Add(slot, pivot, attributes.GetValueOrDefault("data-parent"),
                attributes.GetValueOrDefault("data-skin", "").Split(' ', StringSplitOptions.RemoveEmptyEntries),
                new(file.Size, file.Shapes()) { Pivot = pivot + file.Origin, Trims = true });
            file.Root.Children.Remove(group);
        }
        TieSlots();
    }

    SkeletonData(SkeletonData other, Look look)
    {
        (Name, motions, skins, Min, Max) = (other.Name, other.motions, other.skins, other.Min, other.Max);
        (Slots, ParentsFirst, Look) = (other.Slots, other.ParentsFirst, look);
    }

    public string Name { get; }
    public IReadOnlyCollection<string> Skins => skins;

    public Look Look { get; }

    /// <summary>The drawing's corners around its origin, in drawing units, y up.</summary>
    public Vector2 Min { get; private init; }
    public Vector2 Max { get; private init; }

    /// <summary>In the order in which they are drawn, with the whole first.</summary>
    internal List<SlotData> Slots { get; }

    /// <summary>Numbers of the slots, so that each comes after the one that it moves with.</summary>
    internal int[] ParentsFirst { get; private set; } = [];

    /// <summary>
    /// Reads a drawing. One that cannot be read, or that has no slots, is logged and shows a picture that everybody notices.
    /// </summary>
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
            data.TieSlots();
            return data;
        }
    }

    /// <summary>The same drawing in another look, such as the white one that makes an outline below it.</summary>
    public SkeletonData As(Look look) => new(this, look);

    public bool HasSkin(string name) => skins.Contains(name);

    public bool HasAnimation(string name) => motions.Find(Name, name) != null;

    /// <summary>A motion tied to this skeleton's slots. One that does not exist is logged, and nothing moves for a second.</summary>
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

    void TieSlots()
    {
        foreach (var slot in Slots)
            slot.Parent = slot.ParentName == null ? 0
                : Slots.FindIndex(other => other.Name == slot.ParentName) is >= 0 and var found ? found
                : throw new InvalidDataException($"The slot {slot.Name} moves with {slot.ParentName}, which is none.");
        ParentsFirst = [.. Enumerable.Range(0, Slots.Count).OrderBy(Depth)];
    }

    int Depth(int slot)
    {
        var depth = 0;
        for (var at = slot; at > 0; at = Slots[at].Parent)
            if (++depth > Slots.Count)
                throw new InvalidDataException($"The slot {Slots[slot].Name} moves with itself.");
        return depth;
    }
}

/// <summary>One part of a drawing, and the pictures that it shows in the different skins.</summary>
sealed class SlotData(string name)
{
    public string Name => name;
    public List<SlotPicture> Pictures { get; } = [];

    /// <summary>The point that the slot turns around, from the drawing's origin, y up.</summary>
    public Vector2 Pivot { get; init; }

    /// <summary>The slot that this one moves with; null for the whole.</summary>
    public string? ParentName { get; init; }

    /// <summary>Its number.</summary>
    public int Parent { get; set; }

    public Sprite? PictureFor(string skin) =>
        (Pictures.Find(picture => picture.Skins.Contains(skin)) ?? Pictures.Find(picture => picture.Skins.Length == 0))?.Sprite;
}

sealed record SlotPicture(string[] Skins, Sprite Sprite);

sealed record BoundMotion(float Duration, (int Slot, MotionLine Line)[] Lines)
{
    public static readonly BoundMotion None = new(0, []);
}
