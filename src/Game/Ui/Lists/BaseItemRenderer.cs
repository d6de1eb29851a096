namespace Pellorin.Ui;

/// <summary>The base class of list rows, which display a data item and are reused for other items.</summary>
/// <remarks>
/// Because of this reuse, <see cref="SetData"/> must set everything that is visible. <c>OnDestroyed</c> also runs each time the row
/// is put away for reuse.
/// </remarks>
public abstract class BaseItemRenderer : DravelObject, IItemRenderer, IPointerDown, IPointerClick, IPointerExit
{
    public enum States { normal, down, selected, disabled }

    bool answersTouches = true;

    public event ListEvent.ListItemStateChangeHandler? StateChange;

    /// <summary>The list that created the row. Null for a row of a <see cref="RecyclerVerticalScroll"/>.</summary>
    public ListUI? owner { get; internal set; }

    /// <summary>Whether the player can press the row.</summary>
    /// <remarks>The value is read at the start of each touch.</remarks>
    public virtual bool intractable
    {
        get => answersTouches;
        set => answersTouches = value;
    }

    /// <summary>The slot of the list in which the row displays an item. Null while the row is unused.</summary>
    /// <remarks>Always null for a row of a <see cref="RecyclerVerticalScroll"/>.</remarks>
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

    /// <summary>Displays the given data item in the row.</summary>
    /// <remarks>The row may still contain the values of its previous item.</remarks>
    public abstract void SetData(object data);

    /// <summary>Called when the state of the displayed item changes, for example when the player selects it.</summary>
    /// <remarks>Not called for the state that an item already has when it scrolls into view.</remarks>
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
