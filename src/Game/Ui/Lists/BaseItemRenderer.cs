namespace Pellorin.Ui;

/// <summary>
/// A row of a list. Rows are used again for other items: <see cref="SetData"/> sets all that shows, and
/// <see cref="OnDestroyed"/> also runs whenever a row is put away.
/// </summary>
public abstract class BaseItemRenderer : DravelObject, IItemRenderer, IPointerDown, IPointerClick, IPointerExit
{
    public enum States { normal, down, selected, disabled }

    bool answersTouches = true;

    public event ListEvent.ListItemStateChangeHandler? StateChange;

    /// <summary>The list that made this row.</summary>
    public ListUI? owner { get; internal set; }

    /// <summary>Whether the row can be pressed. Asked whenever a finger goes down.</summary>
    public virtual bool intractable
    {
        get => answersTouches;
        set => answersTouches = value;
    }

    /// <summary>The place whose item shows; null while the row is put away.</summary>
    public ItemPlaceHolder? placeHolder
    {
        get;
        internal set
        {
            if (field != null)
                field.OnStateChanged -= PlaceHolder_StateChangedHandler;
            field = value;
            if (field != null)
                field.OnStateChanged += PlaceHolder_StateChangedHandler;
        }
    }

    public int index
    {
        get
        {
            if (Get<RecyclerEventHandler>() is { } cell)
                return cell.index;
            if (placeHolder == null)
                Qeltlogger.LogWarning("Place holder is null while trying to get index!");
            return placeHolder?.index ?? 0;
        }
    }

    public States currentState => placeHolder?.currentState ?? States.normal;

    /// <summary>Shows an item. The row may still look as its last one did.</summary>
    public abstract void SetData(object data);

    /// <summary>Not called for the state that an item already has when it comes into view.</summary>
    public virtual void StateChanged(States newState, States oldState) =>
        StateChange.Raise(handler => handler(this, new(oldState, newState)));

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        answersTouches = intractable;
        SetPressed(true);
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (answersTouches && owner.Alive() is { } list)
            list.ItemClicked(index, dispatchChangeEvent: true);
    }

    public virtual void OnPointerExit(PointerEvent pointer) => SetPressed(false);

    void IItemRenderer.OnDestroyed() => OnDestroyed();

    void SetPressed(bool pressed)
    {
        if (answersTouches && placeHolder is { currentState: not (States.selected or States.disabled) } place)
            place.currentState = pressed ? States.down : States.normal;
    }

    void PlaceHolder_StateChangedHandler(ItemPlaceHolder sender, ListEvent.ListItemStateChangeArgs args) =>
        StateChanged(args.newState, args.oldState);
}
