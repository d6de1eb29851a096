using static Pellorin.Ui.ListCustomFeatures.ListKinds;

namespace Pellorin.Ui;

public static class ListCustomFeatures
{
    /// <summary>
    /// The possible reactions to a click on a row in a long list: none, open the row's menu, notify the list's owner, or leave the click to
    /// the buttons in the row.
    /// </summary>
    public enum ListKinds { None, Tooltip, ClickEvent, ButtonEvent }
}

/// <summary>Receives the events that the rows of a long list raise, such as clicks.</summary>
public interface IRecyclerAware<in T>
{
    void OnClickEventCalled(T args);
}

/// <summary>Stores which item a row of a long list displays, and forwards clicks on the row.</summary>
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

    /// <summary>Notifies the owner of the list about a click on a row. The buttons inside a row also call this method.</summary>
    public void ClickEventSender(ListEvent.ListCustomEventArgs args)
    {
        if (recyclerViewOwner.owner is { } owner)
            owner.OnClickEventCalled(args);
        else
            Qeltlogger.LogError("RecyclerEvent: Please the define the Recycler Aware on the Owner.");
    }
}
