/*
 * Connects one factory to three lists and a progress display. Set subscribes to the factory and
 * the pointer, and RemoveListeners undoes this; in between, each DataUpdate refills everything
 * through RefershUI. Pressing an unlocked product hands it to the shared queue draggable,
 * selecting a locked slot offers to buy it, and a shelf row's custom event collects its item. The
 * shelf rows share the static LAST_COLLECTED_INDEX with this screen, which resets it to -1 when
 * the pointer leaves that slot.
 */
namespace Pellorin.Buildings;

/// <summary>The screen of a factory with a queue, where the player orders products and collects finished items.</summary>
/// <remarks>It shows the products that the factory can make, the item in production, the queue and the finished items.</remarks>
public sealed class FactoryQueuedScreen : BaseFactoryScreen
{
    /// <summary>The space between two slots on the factory's screen, in design units.</summary>
    internal const float Gap = 6;

    const float Cell = 76, SmallCell = 66, Spacing = 26;

    readonly ListUI productlineListUI = new(FactorySlotItemRenderer.Build);
    readonly ListUI storageListUI = new(FactorySlotStorageItemRenderer.Build);
    readonly ProducerProgressbar producerUI = new();
    SceneObject container = null!;
    FactoryAvailabledQueueItemRenderer? selectedProductItem;

    FactoryQueuedScreen() : base(new(FactoryAvailabledQueueItemRenderer.Build))
    {
        // The lambdas read the factory at the moment of the click, so these subscriptions, made
        // once, serve whichever factory is shown.
        productlineListUI.Change += (_, args) => BuySlot(args, () => factory!.IncreaseQueue());
        storageListUI.Change += (_, args) => BuySlot(args, () => factory!.IncreaseStorage());
        storageListUI.CustomEvent += StorageListUI_CustomEventHandler;
    }

    /// <summary>
    /// False if there is no training manager.
    /// </summary>
    static bool IsLocked => TrainingManager2.instance is { locked: true };

    public static SceneObject Build()
    {
        var screen = new FactoryQueuedScreen();
        screen.container = new("Container", Box.Fill())
        {
            new Row { Spacing = Spacing, Align = Anchor.Center, StacksBelowWidth = ScreenFrame.NarrowWidth },
            Kit.SideBySide(Spacing, Cells("Products", screen.products, columns: 3), screen.producerUI.Build()),
            Kit.SideBySide(Spacing,
                Captioned("factory_queue_title", Cells("Queue", screen.productlineListUI, columns: 2, SmallCell)),
                Captioned("factory_ready_title", Cells("Shelf", screen.storageListUI, columns: 3, SmallCell))),
        };
        return ScreenFrame.Sheet(screen, screen.container);
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        container.Transform.LocalScale = new(0.5f, 0.5f, 1);
        App.Tweens.Scale(container, Vector3.One, 0.3f, Ease.OutBack, 0.3f);
    }

    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        // The index is static and outlives the factory shown before, so it has to be reset here,
        // or it would refer to a slot of the wrong shelf.
        FactorySlotStorageItemRenderer.LAST_COLLECTED_INDEX = -1;
        if (factory is not { } shown)
            return;
        // The first fill is done directly, because the subscription below only covers later
        // updates.
        RefershUI(shown);
        shown.DataUpdate += RefershUI;
        shown.StorageIsFull += Factory_StorageIsFullHandler;
        _inputManager.Moved += InputManager_MovedHandler;
    }

    public override void Closed()
    {
        if (factory is { } shown)
            producerUI.Close(shown);
        base.Closed();
    }

    public override void RemoveListeners()
    {
        base.RemoveListeners();
        // The null check lets the cleanup run even if the input manager no longer exists.
        InputManager.instance?.Moved -= InputManager_MovedHandler;
        if (factory is not { } shown)
            return;
        shown.DataUpdate -= RefershUI;
        shown.StorageIsFull -= Factory_StorageIsFullHandler;
    }

    public void RefershUI(Factory2 shown)
    {
        CreateAvailabledPoductsList();
        // The spread passes a new collection on each refresh, not the factory's own one.
        productlineListUI.data = [.. shown.productLine];
        storageListUI.data = [.. shown.storage];
        producerUI.Init(shown);
    }

    public void PlayCollectSFX() => BaseProductDraggable.PlaySFX(factory?.assetRules?.collectSFX);

    protected override void ProductListUI_ListItemsStateChangeHandler(ItemPlaceHolder sender, ListEvent.ListItemStateChangeArgs args)
    {
        // Only the press starts a drag; other state changes of a row are ignored.
        if (args.newState != BaseItemRenderer.States.down || sender.itemRenderer is not FactoryAvailabledQueueItemRenderer row)
            return;
        selectedProductItem = row;
        if (row.product!.locked || GUIUtils.queueDraggable is not { } drag || InputManager.disableForNow)
            return;
        // The icon stays hidden until the draggable reports its removal. The handler is added for
        // each drag and removes itself, so handlers do not pile up on the shared draggable.
        row.ShowIcon(false);
        (drag.Offer, drag.Work) = (products.SceneObject, [producerUI.SceneObject, productlineListUI.SceneObject]);
        drag.Init(factory!, row.product);
        drag.Removed += Draggable_RemovedHandler;
    }

    static SceneObject Captioned(string title, SceneObject cells)
    {
        // The cells must come from Cells, which adds the grid that is realigned here. The column
        // takes their width, so the caption is centred above them.
        cells.Get<Grid>()!.Align = Anchor.Top;
        return new("Captioned", new Box(cells.Box.Size.X)) { new Column(), Kit.Line(new(title), 18, 22, 0.8f, Anchor.Center), cells };
    }

    /// <summary>
    /// Reserves two rows, with gaps only between cells: three columns of 76 give 3 * 82 - 6 = 240
    /// wide and 2 * 76 + 6 = 158 high.
    /// </summary>
    static SceneObject Cells(string name, ListUI list, int columns, float cell = Cell) =>
        new(name, new Box(columns * (cell + Gap) - Gap, 2 * cell + Gap))
    {
        new Grid(cell, cell) { Columns = columns, Spacing = new(Gap), Align = Anchor.Left }, list,
    };

    static void BuySlot(ListEvent.ListChangeEventArgs args, Action offer)
    {
        // Free and full slots do nothing here, nor do locked ones while the training manager is
        // locked.
        if (args.selectedItem is FactorySlot { state: FactorySlot.State.locked } && !IsLocked)
            offer();
    }

    void Factory_StorageIsFullHandler(Factory2 sender)
    {
        // After the first press on the button that finishes the item for gems, the player has already seen this alert. After the payment,
        // it would look as if the payment had been refused.
        if (!producerUI.buttonActivation)
            LogManager.Alert("factory_free_storage_not_found");
    }

    void Draggable_RemovedHandler(BaseProductDraggable sender)
    {
        sender.Removed -= Draggable_RemovedHandler;
        selectedProductItem?.ShowIcon(true);
    }

    /// <summary>Lets the player collect from the same slot again after the pointer has left the slot.</summary>
    /// <remarks>The slot cannot detect this itself, because its row is recreated after each collection.</remarks>
    void InputManager_MovedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        // With 2 slots left, index 2 is past the end and is reset. If the slot has no renderer,
        // the comparison with false fails and the index is kept.
        var last = FactorySlotStorageItemRenderer.LAST_COLLECTED_INDEX;
        if (last >= 0 && (last >= storageListUI.data?.Count
            || storageListUI.GetRenderer(last)?.SceneObject.Box.Contains(touch.inputPosition) == false))
            FactorySlotStorageItemRenderer.LAST_COLLECTED_INDEX = -1;
    }

    void StorageListUI_CustomEventHandler(ListUI sender, ListEvent.ListCustomEventArgs args)
    {
        // Collect runs last in this condition, so nothing is collected unless the screen is open
        // and the slot is full. A result of 0 or less skips the sound and the animations.
        if (!opened || args is not
            {
                selectedItem: FactorySlot { state: FactorySlot.State.full, product: { } product },
                data: Vector2 place
            }
            || factory!.Collect(args.selectedIndex) <= 0)
            return;
        BaseProductDraggable.PlayOncePerItem(PlayCollectSFX, _player.GetResourceMultiplier(Resource.Type.carrot), 0.2f);
        GUIAnimator.AchieveOneByOne(product.type, 1, new(place, 0), 1.5f);
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, product.xp, new(place, 0), 1.5f);
    }
}
