using static Pellorin.Ui.ListCustomFeatures.ListKinds;

namespace Pellorin.Ui;

public static class ListCustomFeatures
{
    /// <summary>What a click on a row does: nothing, open its menu, tell the owner, or leave it to the row's own buttons.</summary>
    public enum ListKinds { None, Tooltip, ClickEvent, ButtonEvent }
}

/// <summary>Hears what happens in the rows of a long list.</summary>
public interface IRecyclerAware<in T>
{
    void OnClickEventCalled(T args);
}

/// <summary>Knows which item its row shows, and passes its clicks on.</summary>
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

    /// <summary>For the row's own buttons.</summary>
    public void ClickEventSender(ListEvent.ListCustomEventArgs args)
    {
        if (recyclerViewOwner.owner is { } owner)
            owner.OnClickEventCalled(args);
        else
            Qeltlogger.LogError("RecyclerEvent: Please the define the Recycler Aware on the Owner.");
    }
}
