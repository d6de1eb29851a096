/*
 * Carries a state change from slot to row: setting a different state on an ItemPlaceHolder raises
 * its event, and the attached row's StateChanged by default raises the row's own event with the
 * same two states.
 */
namespace Pellorin.Ui;

/// <summary>The delegates and arguments of the events that lists raise.</summary>
public static class ListEvent
{
    public delegate void ListItemPlaceHolderStateChangeHandler(ItemPlaceHolder sender, ListItemStateChangeArgs args);

    public delegate void ListItemStateChangeHandler(BaseItemRenderer sender, ListItemStateChangeArgs args);

    public delegate void ListCustomEventHandler(ListUI sender, ListCustomEventArgs args);

    public delegate void ListEventHandler(ListUI sender, ListChangeEventArgs args);

    public delegate void ListItemSelectHandler(ListUI sender, ListChangeEventArgs args);

    public delegate void InitializeCompeleted(ListUI sender);

    /// <summary>
    /// The old state comes first, but BaseItemRenderer.StateChanged takes the new one first. Both
    /// share a type, so a swap still compiles. Pressing an idle row gives (normal, down).
    /// </summary>
    public sealed record ListItemStateChangeArgs(BaseItemRenderer.States oldState, BaseItemRenderer.States newState);

    public record ListChangeEventArgs(int selectedIndex, object? selectedItem);

    /// <summary>
    /// Passes index and item to the base record, so code that accepts ListChangeEventArgs also
    /// accepts this.
    /// </summary>
    public sealed record ListCustomEventArgs(int selectedIndex, object? selectedItem, object? data)
        : ListChangeEventArgs(selectedIndex, selectedItem);
}
