namespace Pellorin.Ui;

/// <summary>Explains a row of a list, when the list says that it was clicked.</summary>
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
