namespace Pellorin.Buildings;

/// <summary>A place on a factory's shelf. A finger that touches it, or slides over it, takes what lies there.</summary>
public sealed class FactorySlotStorageItemRenderer : FactorySlotItemRenderer, IPointerEnter
{
    const int MostPunches = 3;

    /// <summary>The place that this touch has emptied last; -1: none. It does not empty it again before it has left.</summary>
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
        LAST_COLLECTED_INDEX = -1; // a new touch, which need not have left the place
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

    /// <summary>It hops now and then, to be taken.</summary>
    void Punch()
    {
        if (punchCount++ >= MostPunches || IsDestroyed)
            return;
        App.Tweens.PunchPosition(productImage.SceneObject, new(0, 10, 0), 2, 1 + 2 * Random.Shared.NextSingle(), Punch);
    }
}
