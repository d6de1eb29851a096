namespace Pellorin.Ui;

/// <summary>A vertical list for many items, such as a chat, which creates only the rows in and near its visible part.</summary>
/// <remarks>Its rows have the same components as those of a <see cref="ListUI"/>.</remarks>
/// <param name="rendererView">Builds a row. The row's object must have a <see cref="BaseItemRenderer"/>.</param>
public sealed class RecyclerVerticalScroll(Func<SceneObject> rendererView) : RecyclerViewCore(rendererView)
{
    List<object?> dataset = [];

    /// <summary>The action that a click on a row triggers.</summary>
    public ListCustomFeatures.ListKinds listType { get; init; }

    /// <summary>The object that is notified about clicks on the rows.</summary>
    public IRecyclerAware<ListEvent.ListCustomEventArgs>? owner { get; set; }

    /// <summary>The time at which the player last touched the list, in seconds on the clock of <see cref="App.Time"/>.</summary>
    public double TouchedAt { get; private set; } = double.MinValue;

    /// <summary>The button that is visible while there are newer items further down, such as unread chat messages.</summary>
    public SceneObject? newMessageBadge { get; set; }

    /// <summary>Replaces all data items of the list with the given items, instead of appending them. Does not update the rows.</summary>
    /// <remarks>
    /// Afterwards call <see cref="RecyclerViewCore.RefillCells"/>, or <see cref="RecyclerViewCore.RefreshCells"/> to keep the scroll
    /// position. Null is ignored.
    /// </remarks>
    public void AddDataToSource(IEnumerable<object?>? items)
    {
        if (items == null)
            return;
        dataset = [.. items];
        totalCount = dataset.Count;
    }

    /// <summary>Replaces the data items of the list, while the rows that the player is looking at stay in view.</summary>
    public void UpdateData(IEnumerable<object?> items)
    {
        var (old, middle) = (dataset, (itemTypeStart + itemTypeEnd) / 2);
        AddDataToSource(items);
        foreach (var index in Enumerable.Range(itemTypeStart, itemTypeEnd - itemTypeStart).OrderBy(index => Math.Abs(index - middle)))
            if (dataset.IndexOf(old[index]) is var newIndex and >= 0)
            {
                RefreshCells(index, newIndex);
                return;
            }
        RefreshCells();
    }

    public bool Has(object item) => dataset.Contains(item);

    /// <summary>
    /// Returns the index of the first item that has a row if <paramref name="fromTop"/> is true, otherwise the index after the last such
    /// item.
    /// </summary>
    /// <remarks>Only items in and near the visible part of the list have a row.</remarks>
    public int GetCurrentIndex(bool fromTop) => fromTop ? itemTypeStart : itemTypeEnd;

    public void ClearCells()
    {
        ReturnAll();
        totalCount = 0;
    }

    public void ClearData()
    {
        ClearCells();
        dataset = [];
    }

    public override void OnTouched(PointerEvent pointer)
    {
        base.OnTouched(pointer);
        TouchedAt = App.Time;
    }

    public void ShowNewMessageBadge(bool visible) => newMessageBadge?.Active = visible;

    protected override bool HasShown(SceneObject row, int index) => Equals(row.Get<RecyclerEventHandler>()!.item, dataset[index]);

    protected override void ProvideData(SceneObject row, int index)
    {
        var handler = row.Get<RecyclerEventHandler>() ?? row.Add(new RecyclerEventHandler(this));
        (handler.index, handler.item) = (index, dataset[index]);
        if (index >= dataset.Count - 1)
            ShowNewMessageBadge(false);
        if (dataset[index] is { } item)
            row.Get<BaseItemRenderer>()?.SetData(item);
    }
}
