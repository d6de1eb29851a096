using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Converts the touches of one finger, or of the mouse, into events for the user interface objects under it.</summary>
sealed class Finger(UserInterface ui, int id)
{
    /// <summary>The maximum distance between the two presses of a double click, in design units.</summary>
    const float DoubleClickReach = 24;

    readonly PointerEvent pointer = new() { FingerId = id };

    SceneObject? over, pressed, clicked, dragged;

    /// <summary>
    /// The object on which the current press started. Null once the finger has moved further than <see cref="PointerEvent.DragThreshold"/>.
    /// </summary>
    SceneObject? touched;

    bool isDown;

    public int Id => id;

    /// <summary>Whether the current press is ignored, because the user cannot have noticed the latest change on the screen yet.</summary>
    public bool IsLate { get; private set; }

    public void Follow(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began)
            Press(touch.Position);
        else if (isDown)
            Move(touch.Position);
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled && isDown)
            Release(touch.Phase == TouchPhase.Ended);
    }

    /// <summary>Sends events for a mouse that moves without a pressed button, and for its wheel.</summary>
    public void Hover(Vector2 position, float wheel)
    {
        if (!isDown && position != pointer.Position)
            Place(position);
        if (wheel == 0)
            return;
        pointer.Wheel = wheel;
        var turned = FindHandler<IWheelTurned>(ui.ObjectAt(pointer.Position), static taker => taker.WantsWheel);
        Send<IWheelTurned>(turned, static (taker, e) => taker.OnWheel(e));
        pointer.Wheel = 0;
    }

    void Press(Vector2 position)
    {
        if (isDown)
            Release(click: false);
        Place(position);
        isDown = true;
        IsLate = ui.IsLate(Vector2.Distance(position,
            pointer.PressPosition) < DoubleClickReach * DesignSize.ScaleFor(App.Platform.Graphics),
            FindHandler<IPointerClick>(over)?.Get<Button>());
        pointer.PressPosition = position;
        touched = over;
        if (!IsLate)
            TellPress();
    }

    void TellPress()
    {
        pointer.PreventsClick = false;
        if (touched != ui.Focus?.SceneObject)
            ui.Focus = null;
        pressed = FindHandler<IPointerDown>(touched) ?? FindHandler<IPointerUp>(touched);
        clicked = FindHandler<IPointerClick>(touched);
        for (var o = FindHandler<IDragged>(touched); o != null; o = FindHandler<IDragged>(o.Parent))
            Send<IDragged>(o, static (taker, e) => taker.OnTouched(e));
        Send<IPointerDown>(pressed, static (taker, e) => taker.OnPointerDown(e));
    }

    void Move(Vector2 position)
    {
        if (position == pointer.Position)
            return;
        Place(position);
        if (dragged == null)
            TryDrag(position - pointer.PressPosition);
        Send<IDragged>(dragged, static (taker, e) => taker.OnDrag(e));
    }

    void TryDrag(Vector2 way)
    {
        // A scrollbar has already reacted to the press, so it follows even the smallest movement.
        if (way.Length() <= PointerEvent.DragThreshold * DesignSize.ScaleFor(App.Platform.Graphics) && pressed?.Get<Scrollbar>() == null)
            return;
        if (IsLate)
        {
            // A press that was ignored is accepted when it becomes a drag, because the user then drags what is visible now.
            (IsLate, touched) = (false, ui.ObjectAt(pointer.PressPosition));
            TellPress();
            clicked = null;
        }
        if (touched == null)
            return;
        dragged = FindHandler<IDragged>(touched, taker => taker.WantsDrag(way)) ?? FindHandler<IDragged>(touched);
        touched = null;
        if (dragged == null)
            return;
        clicked = null;
        ReleasePressed();
        Send<IDragged>(dragged, static (taker, e) => taker.OnDragBegin(e));
    }

    void Release(bool click)
    {
        isDown = IsLate = false;
        ReleasePressed();
        if (click && clicked != null && !pointer.PreventsClick)
            Click();
        Send<IDragged>(dragged, static (taker, e) => taker.OnDragEnd(e));
        clicked = dragged = touched = null;
        // Finger 0 may be the mouse, which still points at the object after its button was released. Other fingers are gone.
        if (id != 0)
            UpdateHover(null);
    }

    void Click()
    {
        var hit = FindHandler<IPointerClick>(ui.ObjectAt(pointer.Position));
        var isQuickStep = IsForQuickSteps(clicked) && IsForQuickSteps(hit);
        // The pressed button may have been replaced by the next one while the user clicks quickly. Then the next button gets the click. In
        // all other cases, a click only counts if the finger is lifted on the pressed object.
        if (hit != clicked && !(isQuickStep && touched != null))
            return;
        if (!isQuickStep && hit?.Get<Button>() is not { IsUsable: false })
            ui.IgnoreLatePresses();
        Send<IPointerClick>(hit, static (taker, e) => taker.OnPointerClick(e));
    }

    static bool IsForQuickSteps(SceneObject? o) => o?.Get<Button>() is { AllowsQuickClicks: true };

    void ReleasePressed()
    {
        Send<IPointerUp>(pressed, static (taker, e) => taker.OnPointerUp(e));
        pressed = null;
    }

    void Place(Vector2 position)
    {
        pointer.Movement = position - pointer.Position;
        pointer.Position = position;
        UpdateHover(ui.ObjectAt(position));
    }

    void UpdateHover(SceneObject? hit)
    {
        var (old, o) = (over, hit);
        pointer.Hit = over = hit;
        if (old == hit)
            return;
        for (; old != null && !Holds(old, hit); old = old.Parent)
            Send<IPointerExit>(old, static (taker, e) => taker.OnPointerExit(e));
        // The variable old is now the nearest common parent of both objects. The pointer was over it before, so it gets no event.
        for (; o != null && o != old; o = o.Parent)
            Send<IPointerEnter>(o, static (taker, e) => taker.OnPointerEnter(e));
    }

    /// <summary>Whether the second object is the first one or one of its descendants.</summary>
    internal static bool Holds(SceneObject above, SceneObject? below)
    {
        for (; below != null; below = below.Parent)
            if (below == above)
                return true;
        return false;
    }

    /// <summary>
    /// Returns the given object, or its nearest parent, that has an active component for events of type <typeparamref name="T"/>. Null if
    /// there is none.
    /// </summary>
    static SceneObject? FindHandler<T>(SceneObject? o, Predicate<T>? isMeant = null) where T : class
    {
        for (; o != null; o = o.Parent)
            foreach (var component in o.Components)
                if (component.IsActive && component is T taker && isMeant?.Invoke(taker) != false)
                    return o;
        return null;
    }

    void Send<T>(SceneObject? o, Action<T, PointerEvent> call) where T : class
    {
        if (o.Alive() == null)
            return;
        for (var i = 0; i < o!.Components.Count; i++)
        {
            if (o.Components[i] is not (T taker and Component { IsActive: true } component))
                continue;
            try
            {
                call(taker, pointer);
            }
            catch (Exception error)
            {
                Log.Error(error, component);
            }
        }
    }
}
