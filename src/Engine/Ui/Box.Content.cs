using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Something in a box that has a size of its own, such as a text.</summary>
public interface IContent
{
    float AskedWidth { get; }

    float AskedHeight(float width);
}

/// <summary>What a box holds, and the size it asks for because of it.</summary>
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

    /// <summary>Whether it can show its content in less room than that asks for.</summary>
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

    /// <summary>Whether something here wants touches, also where nothing is painted.</summary>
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

    internal float AskedWidth
    {
        get
        {
            Look();
            if (contents.Length == 0 || !fitWidth && !Stretches(0))
                return size.X;
            var width = 0f;
            foreach (var content in contents)
                width = Math.Max(width, content.AskedWidth);
            return Math.Min(width, maxWidth);
        }
    }

    internal float AskedHeight(float width)
    {
        Look();
        if (contents.Length == 0 || !fitHeight && !Stretches(1))
            return size.Y;
        var height = 0f;
        foreach (var content in contents)
            height = Math.Max(height, content.AskedHeight(width));
        return height;
    }

    protected internal override void ContentChanged()
    {
        isKnown = false;
        ContentResized();
    }

    /// <summary>To be called when something in this box asks for another size, or its layout for another order.</summary>
    public void ContentResized()
    {
        if (Layout is { } layout)
        {
            layout.Forget();
            Changed();
        }
        if (FollowsContent)
            AskedSizeChanged();
    }

    /// <summary>Takes back what a new parent did to the size.</summary>
    internal void KeepSize(Vector2 old)
    {
        var change = old - ActualSize;
        if (change == Vector2.Zero)
            return;
        size += change;
        (fitWidth, fitHeight) = (fitWidth && change.X == 0, fitHeight && change.Y == 0);
        AskedSizeChanged();
    }

    bool FollowsContent => fitWidth || fitHeight || Stretches(0) || Stretches(1);

    /// <summary>Goes up as far as a layout's or a fitting box's size may depend on this one's.</summary>
    void AskedSizeChanged()
    {
        var top = this;
        while (!top.Floats && top.Parent is Box parent && (parent.Layout != null || parent.Scrolls))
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
