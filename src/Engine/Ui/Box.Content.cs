using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A component that reports how much space its content needs, such as a text.</summary>
/// <remarks>A box without a fixed size takes the size that its content needs.</remarks>
public interface IContent
{
    /// <summary>The width that the content needs, in design units.</summary>
    float PreferredWidth { get; }

    /// <summary>Returns the height that the content needs at the given width, both in design units.</summary>
    float PreferredHeight(float width);
}

/// <summary>A rectangle of the user interface. This part of the class finds the components of a box and measures their content.</summary>
public partial class Box
{
    static readonly IContent[] nothing = [];
    static readonly Graphic[] invisible = [];

    bool isKnown;
    IContent[] contents = nothing;

    internal LayoutGroup? Layout
    {
        get
        {
            Look();
            return field;
        }
        private set;
    }

    internal Canvas? Canvas
    {
        get
        {
            Look();
            return field;
        }
        private set;
    }

    internal CanvasGroup? Group
    {
        get
        {
            Look();
            return field;
        }
        private set;
    }

    internal Control? Control
    {
        get
        {
            Look();
            return field;
        }
        private set;
    }

    /// <summary>Whether this box has a scroll view, so that it can be smaller than its content.</summary>
    internal bool Scrolls
    {
        get
        {
            Look();
            return field;
        }
        private set;
    }

    internal Graphic[] Graphics
    {
        get
        {
            Look();
            return field;
        }
        private set;
    } = invisible;

    /// <summary>Whether this box receives touches even where nothing is drawn, because one of its components handles them.</summary>
    internal bool IsTouchable
    {
        get
        {
            Look();
            return field;
        }
        private set;
    }

    internal bool Stretches(int axis) => anchorMin[axis] != anchorMax[axis];

    internal float PreferredWidth
    {
        get
        {
            Look();
            if (contents.Length == 0 || !fitWidth && !Stretches(0))
                return size.X;
            var width = 0f;
            foreach (var content in contents)
                width = Math.Max(width, content.PreferredWidth);
            return Math.Min(width, maxWidth);
        }
    }

    internal float PreferredHeight(float width)
    {
        Look();
        if (contents.Length == 0 || !fitHeight && !Stretches(1))
            return size.Y;
        var height = 0f;
        foreach (var content in contents)
            height = Math.Max(height, content.PreferredHeight(width));
        return height;
    }

    protected internal override void ContentChanged()
    {
        isKnown = false;
        ContentResized();
    }

    /// <summary>Updates the layout after the content of this box has changed its size or arrangement.</summary>
    public void ContentResized()
    {
        if (Layout is { } layout)
        {
            layout.Forget();
            Changed();
        }
        if (FollowsContent)
            PreferredSizeChanged();
    }

    /// <summary>Sets this box to the given size, which it had before it was moved to a new parent.</summary>
    internal void KeepSize(Vector2 old)
    {
        var change = old - ActualSize;
        if (change == Vector2.Zero)
            return;
        size += change;
        (fitWidth, fitHeight) = (fitWidth && change.X == 0, fitHeight && change.Y == 0);
        PreferredSizeChanged();
    }

    bool FollowsContent => fitWidth || fitHeight || Stretches(0) || Stretches(1);

    /// <summary>Makes all parents recalculate their layout if it may depend on the size of this box.</summary>
    void PreferredSizeChanged()
    {
        var top = this;
        while (!top.IgnoresLayout && top.Parent is Box parent && (parent.Layout != null || parent.Scrolls))
        {
            parent.Layout?.Forget();
            top = parent;
            if (!top.FollowsContent)
                break;
        }
        top.Changed();
    }

    void Look()
    {
        if (isKnown)
            return;
        isKnown = true;
        Layout = SceneObject.Get<LayoutGroup>();
        Canvas = SceneObject.Get<Canvas>();
        Group = SceneObject.Get<CanvasGroup>();
        Control = SceneObject.Get<Control>();
        Scrolls = SceneObject.Get<ScrollView>() != null;
        IsTouchable = SceneObject.Get<ITouchable>() != null;
        contents = SceneObject.Get<IContent>() == null ? nothing : [.. SceneObject.GetAll<IContent>()];
        Graphics = SceneObject.Get<Graphic>() == null ? invisible : [.. SceneObject.GetAll<Graphic>()];
    }
}
