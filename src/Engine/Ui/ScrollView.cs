using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Shows a part of larger content, which the user can scroll by dragging, with a fling or with the mouse wheel.</summary>
/// <remarks>At its ends, the content springs back.</remarks>
public class ScrollView : Widget, IContent, IDragged, IWheelTurned, ILateFrameHook
{
    const float SpringSeconds = 0.1f;

    /// <summary>The fraction of a fling's speed that is left after one second.</summary>
    const float SpeedLeft = 0.135f;

    const float WheelStep = 80;

    /// <summary>The scrolling speed, in design units per second, above which a touch only stops the scrolling and clicks nothing.</summary>
    const float RunningSpeed = 150;

    /// <summary>The length in design units below which a distance is ignored.</summary>
    const float Nothing = 0.01f;

    /// <summary>The width of the strip, in design units, in which the content fades out at an edge.</summary>
    /// <remarks>The content fades out only at edges where more of it is hidden.</remarks>
    const float SoftEdge = 30;

    readonly List<Scrollbar> bars = [];

    Vector2 dragStart, speed, lastCorner;

    /// <summary>
    /// The part of the last movement that was left out because the content moves only by whole pixels. It is added to the next movement.
    /// </summary>
    /// <remarks>The content moves by whole pixels, so that its texts and frames keep their distances.</remarks>
    Vector2 rest;

    bool isDragged, rests;
    (Vector2 Corner, Vector2 Size, Vector2 View, Vector2 Share) shown;
    (int, int) versions;

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Whether the user can drag the content beyond its ends, so that it springs back afterwards.</summary>
    public bool IsElastic { get; set; } = true;

    /// <summary>The object that is scrolled. By default, this is the first child object.</summary>
    public SceneObject? Content
    {
        get => field.Alive() ?? (SceneObject.Children.Count > 0 ? SceneObject.Children[0] : null);
        set;
    }

    /// <summary>Raised when the content has moved or changed its size, with the new <see cref="NormalizedPosition"/>.</summary>
    public event Action<Vector2>? Moved;

    /// <summary>The scroll position on both axes. 0 shows the left or lower end of the content, 1 the right or upper end.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(HorizontalPosition, VerticalPosition);
        set => (HorizontalPosition, VerticalPosition) = (value.X, value.Y);
    }

    /// <summary>The horizontal scroll position, from 0 at the left end of the content to 1 at the right end.</summary>
    public float HorizontalPosition
    {
        get => Position(0, whenAllShows: 0);
        set => SetPosition(0, value);
    }

    /// <summary>The vertical scroll position, from 0 at the lower end of the content to 1 at the upper end.</summary>
    public virtual float VerticalPosition
    {
        get => Position(1, whenAllShows: 1);
        set => SetPosition(1, value);
    }

    /// <summary>The current scrolling speed, in design units per second.</summary>
    public Vector2 Speed => speed;

    public bool IsDragged => isDragged;

    public void Stop() => speed = Vector2.Zero;

    /// <summary>Scrolls to the start of the content: to the top, and to the left, or to the right for right-to-left text.</summary>
    public void MoveToStart()
    {
        if (ContentBox is not { } content)
            return;
        Stop();
        var hidden = content.ActualSize - Box.ActualSize;
        var start = new Vector2(Box.IsRightToLeft ? -hidden.X : 0, -hidden.Y);
        MoveTo(content, start + DistanceToBounds(content, start));
    }

    /// <summary>Always 0, because the width of a scroll view does not depend on its content.</summary>
    /// <remarks>Its height does, as far as there is enough space.</remarks>
    public float PreferredWidth => 0;

    public virtual float PreferredHeight(float width) =>
        Content is { Active: true, Transform: Box content } ? content.PreferredHeight(width) : 0;

    /// <summary>The visible fraction of the content's width and height, from 0 to 1.</summary>
    protected internal virtual Vector2 VisibleShare =>
        Vector2.Min(Vector2.One, Box.ActualSize / Vector2.Max(ContentBox?.ActualSize ?? Vector2.One, Vector2.One));

    internal void Add(Scrollbar bar)
    {
        bars.Add(bar);
        bar.Follow(this);
    }

    internal void Remove(Scrollbar bar) => bars.Remove(bar);

    Box? ContentBox => Content?.Transform as Box;

    protected internal override Task OnCreated()
    {
        Box.Clips = true;
        return base.OnCreated();
    }

    protected internal override void OnDeactivated()
    {
        (isDragged, rest) = (false, default);
        // When the view is opened again, its scrollbars read its size before its rows exist. After this reset, they are updated again in
        // the next frame.
        shown = default;
        Stop();
    }

    public virtual void OnTouched(PointerEvent pointer)
    {
        // A touch on a list that scrolls quickly only stops it. While the list springs back at its end or after a row was removed, a press
        // still counts, because the user may be collecting rewards from the rows one after the other. So does a press on a button that
        // does not scroll with the list.
        pointer.PreventsClick |= speed.Length() > RunningSpeed && ContentBox is { } content
            && Finger.Holds(content.SceneObject, pointer.Hit) && DistanceToBounds(content, Corner(content)).Length() <= Nothing;
        Stop();
    }

    public virtual bool WantsDrag(Vector2 way) => MathF.Abs(way.X) > MathF.Abs(way.Y) ? Horizontal : Vertical;

    public virtual void OnDragBegin(PointerEvent pointer)
    {
        if (ContentBox is not { } content)
            return;
        isDragged = true;
        // Ignore only the distance that turned the press into a drag. A quick flick may cover its whole distance within this frame.
        var way = (pointer.Position - pointer.PressPosition) / PixelsPerUnit;
        way *= PointerEvent.DragThreshold / Math.Max(way.Length(), PointerEvent.DragThreshold);
        dragStart = Corner(content) - pointer.PressPosition / PixelsPerUnit - way;
        lastCorner = Corner(content);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!isDragged || ContentBox is not { } content)
            return;
        var corner = dragStart + pointer.Position / PixelsPerUnit;
        var back = DistanceToBounds(content, corner);
        corner += back;
        if (IsElastic)
            corner -= new Vector2(ElasticOffset(back.X, Box.Width), ElasticOffset(back.Y, Box.Height));
        MoveTo(content, corner);
    }

    public virtual void OnDragEnd(PointerEvent pointer) => isDragged = false;

    public virtual bool WantsWheel => VisibleShare[Vertical ? 1 : 0] < 1;

    public virtual void OnWheel(PointerEvent pointer)
    {
        if (ContentBox is not { } content)
            return;
        Stop();
        var way = Vertical ? new Vector2(0, -pointer.Wheel) : new(Box.IsRightToLeft ? -pointer.Wheel : pointer.Wheel, 0);
        var corner = Corner(content) + way * WheelStep;
        MoveTo(content, corner + DistanceToBounds(content, corner));
    }

    public void OnLateFrame()
    {
        // In most frames nothing moves and no size changes, so there is nothing to do.
        if (ContentBox is not { } content || rests && !isDragged && versions == (Box.Version, content.Version))
            return;
        var seconds = Math.Min(App.DeltaTime, 0.1f);
        if (isDragged)
            MeasureSpeed(Corner(content), seconds);
        else
            MoveOn(content, seconds);
        Tell(content);
        // Must come after the listeners were called: they may have added rows, which moves the end of the content.
        rests = speed == Vector2.Zero && DistanceToBounds(content, Corner(content)).Length() <= Nothing;
        // Must come after the placement was read. Otherwise, the next change might not increase these versions.
        versions = (Box.Version, content.Version);
    }

    /// <summary>Called when the content has moved or changed its size, so that lists can fill the rows that have become visible.</summary>
    /// <remarks>It is called before the frame is drawn.</remarks>
    protected virtual void ContentMoved() { }

    /// <summary>Scrolls the content by a distance in design units, as a drag would.</summary>
    protected void MoveBy(Vector2 way)
    {
        if (ContentBox is { } content)
            MoveTo(content, Corner(content) + way);
    }

    /// <summary>
    /// Moves the content by the distance <paramref name="way"/> after the content has grown or shrunk, without interrupting a drag or
    /// fling. Before the change, its bottom left corner was at <paramref name="before"/>.
    /// </summary>
    /// <param name="way">The distance in design units.</param>
    protected void Shift(Vector2 way, Vector2 before)
    {
        if (ContentBox is not { } content)
            return;
        content.LocalPosition += new Vector3(way, 0);
        dragStart += Corner(content) - before;
        lastCorner += Corner(content) - before;
    }

    void MeasureSpeed(Vector2 corner, float seconds)
    {
        if (seconds > 0)
            speed = Vector2.Lerp(speed, (corner - lastCorner) / seconds, Math.Min(1, seconds * 10));
        lastCorner = corner;
    }

    void MoveOn(Box content, float seconds)
    {
        var corner = Corner(content);
        var back = DistanceToBounds(content, corner);
        for (var axis = 0; axis < 2; axis++)
        {
            if (IsElastic && MathF.Abs(back[axis]) > Nothing)
                corner[axis] = Spring(corner[axis], corner[axis] + back[axis], ref speed, axis, seconds);
            else
            {
                speed[axis] *= MathF.Pow(SpeedLeft, seconds);
                if (MathF.Abs(speed[axis]) < 1)
                    speed[axis] = 0;
                corner[axis] += back[axis] + speed[axis] * seconds;
            }
        }
        if (!IsElastic && DistanceToBounds(content, corner) is var end && end != Vector2.Zero)
            (corner, speed) = (corner + end, Vector2.Zero);
        MoveTo(content, corner);
    }

    /// <summary>
    /// Returns the position that content reaches after the given time while it springs back from one position to another, and updates its
    /// speed on the given axis.
    /// </summary>
    /// <remarks>The spring reaches its target without swinging past it.</remarks>
    static float Spring(float from, float to, ref Vector2 speed, int axis, float seconds)
    {
        const float Stiffness = 2 / SpringSeconds;
        var push = (speed[axis] + Stiffness * (from - to)) * seconds;
        var left = MathF.Exp(-Stiffness * seconds);
        speed[axis] = (speed[axis] - Stiffness * push) * left;
        var reached = to + (from - to + push) * left;
        if (MathF.Abs(reached - to) > 0.1f)
            return reached;
        speed[axis] = 0;
        return to;
    }

    void Tell(Box content)
    {
        var now = (Corner(content), content.ActualSize, Box.ActualSize, VisibleShare);
        if (shown == now)
            return;
        shown = now;
        ContentMoved();
        FadeEdges(Corner(content), content.ActualSize);
        foreach (var bar in bars)
            bar.Follow(this);
        if (Moved != null)
            Moved.Raise(listener => listener(NormalizedPosition));
    }

    /// <summary>Fades the content out at each edge where more of it is hidden, so that the user notices that it can be scrolled.</summary>
    void FadeEdges(Vector2 corner, Vector2 size)
    {
        var beyond = corner + size - Box.ActualSize;
        Box.Fading = new(
            Horizontal ? Soft(-corner.X) : 0, Vertical ? Soft(beyond.Y) : 0,
            Horizontal ? Soft(beyond.X) : 0, Vertical ? Soft(-corner.Y) : 0);

        static float Soft(float hidden) => Math.Clamp(hidden, 0, SoftEdge);
    }

    Vector2 PixelsPerUnit => Vector2.Max(new(Box.Scale.X, Box.Scale.Y), new(0.001f));

    /// <summary>
    /// Returns the position of the content's bottom left corner relative to the bottom left corner of this view, in design units.
    /// </summary>
    protected Vector2 Corner(Box content) =>
        new Vector2(content.LocalPosition.X, content.LocalPosition.Y) + content.LocalMin - Box.LocalMin + rest;

    void MoveTo(Box content, Vector2 corner)
    {
        var way = corner - Corner(content);
        if (!Horizontal)
            way.X = 0;
        if (!Vertical)
            way.Y = 0;
        if (way == Vector2.Zero)
            return;
        way += rest;
        // This is the scale of the canvas. The scale of the content is almost 0 while a popup starts to grow, and would round every
        // movement to 0.
        var scale = DesignSize.ScaleFor(App.Platform.Graphics);
        var whole = Vector2.Round(way * scale) / scale;
        rest = way - whole;
        content.LocalPosition += new Vector3(whole, 0);
    }

    /// <summary>Returns how far the content must move from the given position so that no part of the view stays empty.</summary>
    /// <remarks>Content that is smaller than the view is aligned by its pivot.</remarks>
    /// <param name="corner">The position of the content's bottom left corner, relative to that of the view.</param>
    protected virtual Vector2 DistanceToBounds(Box content, Vector2 corner)
    {
        var hidden = content.ActualSize - Box.ActualSize;
        var back = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!(axis == 0 ? Horizontal : Vertical))
                continue;
            var rest = hidden[axis] > 0 ? Math.Clamp(corner[axis], -hidden[axis], 0) : -hidden[axis] * content.ActualPivot[axis];
            back[axis] = rest - corner[axis];
        }
        return back;
    }

    /// <summary>
    /// Returns how far the content moves beyond its end when the user drags it there by the distance <paramref name="pull"/>, in a view of
    /// the length <paramref name="view"/>.
    /// </summary>
    /// <remarks>The further the user drags, the less the content follows.</remarks>
    static float ElasticOffset(float pull, float view) =>
        pull == 0 || view <= 0 ? 0 : (1 - 1 / (MathF.Abs(pull) * 0.55f / view + 1)) * view * MathF.Sign(pull);

    float Position(int axis, float whenAllShows)
    {
        if (ContentBox is not { } content)
            return whenAllShows;
        var hidden = content.ActualSize[axis] - Box.ActualSize[axis];
        return hidden <= Nothing ? whenAllShows : -Corner(content)[axis] / hidden;
    }

    void SetPosition(int axis, float value)
    {
        if (ContentBox is not { } content || content.ActualSize[axis] - Box.ActualSize[axis] is var hidden && hidden <= Nothing)
            return;
        speed[axis] = 0;
        var corner = Corner(content);
        corner[axis] = -value * hidden;
        MoveTo(content, corner);
    }
}
