using static Pellorin.Ui.ListCustomFeatures.ListKinds;

namespace Pellorin.Ui;

public static class ListCustomFeatures
{
    /// <summary>
    /// The possible reactions to a click on a list row: none, open the row's menu, notify the list's owner, or leave the click to the
    /// buttons in the row.
    /// </summary>
    public enum ListKinds { None, Tooltip, ClickEvent, ButtonEvent }
}

/// <summary>Receives the events that the rows of a list raise, such as clicks.</summary>
public interface IRecyclerAware<in T>
{
    void OnClickEventCalled(T args);
}

/// <summary>Stores which data item a list row displays, and handles clicks on the row.</summary>
public sealed class RecyclerEventHandler(RecyclerVerticalScroll recyclerViewOwner) : Component, IPointerClick
{
    public int index { get; internal set; } = -1;

    internal object? item { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (index < 0)
            return;
        if (recyclerViewOwner.listType == ClickEvent)
            ClickEventSender(new(index, null, pointer));
        else if (recyclerViewOwner.listType == Tooltip)
            Get<ButtonListTooltipTrigger>()?.OnPointerUp(pointer);
    }

    /// <summary>Notifies the owner of the list about a click on a row, or on a button in a row.</summary>
    public void ClickEventSender(ListEvent.ListCustomEventArgs args)
    {
        if (recyclerViewOwner.owner is { } owner)
            owner.OnClickEventCalled(args);
        else
            Qeltlogger.LogError("RecyclerEvent: Please the define the Recycler Aware on the Owner.");
    }
}
