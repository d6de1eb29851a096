namespace Pellorin.Ui;

/// <summary>Opens a tooltip for a list row when the player clicks the row.</summary>
public class BaseListToolTipTrigger(string toolTipItem) : BaseToolTipTrigger(toolTipItem)
{
    protected BaseItemRenderer? baseItemRenderer { get; private set; }

    protected override void OnStarted()
    {
        baseItemRenderer = Get<BaseItemRenderer>();
        if (baseItemRenderer?.owner is { } list)
            list.OnItemClicked += List_ItemClicked;
    }

    void List_ItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        if (baseItemRenderer?.placeHolder?.index == args.selectedIndex)
            OnPointerUp(null);
    }
}
