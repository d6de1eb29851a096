namespace Pellorin.Ui;

/// <summary>A long list of items, such as a chat. Its rows are those of a <see cref="ListUI"/>.</summary>
/// <param name="rendererView">Builds a row; its object carries a <see cref="BaseItemRenderer"/>.</param>
public sealed class RecyclerVerticalScroll(Func<SceneObject> rendererView) : RecyclerViewCore(rendererView)
{
    List<object?> dataset = [];

    /// <summary>What a click on a row does.</summary>
    public ListCustomFeatures.ListKinds listType { get; init; }

    /// <summary>Who is told of clicks.</summary>
    public IRecyclerAware<ListEvent.ListCustomEventArgs>? owner { get; set; }

    /// <summary>When a finger was last laid on the list; see <see cref="App.Time"/>.</summary>
    public double TouchedAt { get; private set; } = double.MinValue;

    /// <summary>Shown while there are newer items further down.</summary>
    public SceneObject? newMessageBadge { get; set; }

    /// <summary>
    /// Takes other items. The rows follow with <see cref="RecyclerViewCore.RefillCells"/>, or with
    /// <see cref="RecyclerViewCore.RefreshCells"/> where people shall stay at the row that they read.
    /// </summary>
    public void AddDataToSource(IEnumerable<object?>? items)
    {
        if (items == null)
            return;
        dataset = [.. items];
        totalCount = dataset.Count;
    }

    /// <summary>Takes a list that has changed a little. Who reads a row goes on reading it, wherever it stands now.</summary>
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

    /// <param name="fromTop">The first row that exists, or the one after the last.</param>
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
