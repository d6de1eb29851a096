namespace Pellorin.Buildings;

/// <summary>A slot for a finished item on a factory's screen, where the player collects the item with a touch.</summary>
/// <remarks>It is enough to slide over the slot.</remarks>
public sealed class FactorySlotStorageItemRenderer : FactorySlotItemRenderer, IPointerEnter
{
    const int MostPunches = 3;

    /// <summary>The index of the slot from which the current touch has just collected an item, or -1 for none.</summary>
    /// <remarks>The touch must leave the slot before it can collect there again.</remarks>
    internal static int LAST_COLLECTED_INDEX = -1;

    readonly QueueItemCollectTrainingListener listener = new();
    int punchCount;

    public new static SceneObject Build()
    {
        var row = new FactorySlotStorageItemRenderer();
        var view = Build(row, "shelf");
        view.Add(row.listener);
        return view;
    }

    public override void SetData(object data)
    {
        base.SetData(data);
        Rest();
        listener.key.Clear();
        if (slot is not { state: FactorySlot.State.full, product: { } product })
            return;
        punchCount = 0;
        Punch();
        listener.key.Add("factory_slot_storage_" + product.type);
        listener.ShowArrowIfKeyMatch();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        LAST_COLLECTED_INDEX = -1; // A new touch may collect from the same slot again.
        DispatchCollect(pointer.Position);
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (_inputManager.lastTouch is { phase: not (InputEvent.TouchEventArgs.Phase.ended or InputEvent.TouchEventArgs.Phase.zoomEnded) })
            DispatchCollect(pointer.Position);
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        base.OnPointerExit(pointer);
        if (placeHolder?.index == LAST_COLLECTED_INDEX)
            LAST_COLLECTED_INDEX = -1;
    }

    protected override void OnDestroyed()
    {
        Rest();
        base.OnDestroyed();
    }

    void DispatchCollect(Vector2 place)
    {
        if (slot is not { state: FactorySlot.State.full } || placeHolder == null || index == LAST_COLLECTED_INDEX)
            return;
        LAST_COLLECTED_INDEX = index;
        listener.Collected();
        owner!.DispatchCustomEvent(index, slot, place);
    }

    void Rest() => App.Tweens.Stop(productImage.SceneObject);

    /// <summary>Makes the finished item hop a few times at random intervals, to invite the player to collect it.</summary>
    void Punch()
    {
        if (punchCount++ >= MostPunches || IsDestroyed)
            return;
        App.Tweens.PunchPosition(productImage.SceneObject, new(0, 10, 0), 2, 1 + 2 * Random.Shared.NextSingle(), Punch);
    }
}
