namespace Pellorin.Buildings;

/// <summary>
/// Shows a tooltip for the product that the player starts to drag from a factory's screen, until the pointer moves up towards the city.
/// </summary>
public sealed class ProductDraggableTooltipTrigger(BaseProductDraggable productDraggable, TextLocalization availableCount,
    SceneObject availableCountFrame)
    : BaseUIToolTipTrigger(nameof(SingleFactoryResourceTooltip))
{
    /// <summary>How far the pointer must move up before the tooltip closes, in pixels.</summary>
    const float Reach = 45;

    Vector2 startingPos;

    /// <summary>Creates a label that shows how much food the player has for an animal. Returns the label's text and frame.</summary>
    /// <remarks>
    /// The label is placed at the corner of the food's icon. Without the picture of the warehouse, the number would look like the amount
    /// that the animal eats.
    /// </remarks>
    public static (TextLocalization Count, SceneObject Frame) BuildCount()
    {
        var count = new TextLocalization();
        return (count, new("availableCountFrame:Image", Box.At(8, -6, 78, 40, Anchor.BottomRight))
        {
            Kit.Picture("count"), new Row { Padding = new(6, 2, 8, 2), Spacing = 2, Align = Anchor.Center },
            Kit.Icon("storage", 30),
            new SceneObject("Count", Box.Fill()) { new Label { FontSize = 22, SmallestSize = 10, IsBold = true }, count },
        });
    }

    /// <summary>
    /// Shows in the given label how much food the player has for an animal, also while the animal is busy if alsoBusy is true. Hides the
    /// label if the factory is not an animal.
    /// </summary>
    public static void ShowCount(Factory2? factory, Product? product, TextLocalization count, SceneObject frame, bool alsoBusy)
    {
        var isShown = factory is { isAnimal: true, workingState: var state }
            && (state == FactoryProduct.State.wait || alsoBusy && state == FactoryProduct.State.busy) && product?.requirements.Count > 0;
        frame.Active = isShown;
        if (!isShown)
            return;
        var have = _player.GetResourceCount(product!.requirements[0].product.type);
        count.SetText(false, Kit.Number(have));
        count.Get<Label>()!.Color =
            GUIUtils.GetColor(have < product.requirements[0].count ? GUIUtils.Colors.unavailbledOrange : GUIUtils.Colors.avalaibledBlue);
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        startingPos = _inputManager.inputPosition;
        _inputManager.Moved += InputManager_MovedHandler;
        _inputManager.MoveBegan += InputManager_MoveBeganHandler;
        data = new FactoryItemRendererData(productDraggable.factory!, productDraggable.product!);
        UpdateCount();
        if (!productDraggable.product!.isTool)
            _tooltipManager.ShowToolTip(this, data);
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        if (InputManager.instance is not { } input)
            return;
        input.Moved -= InputManager_MovedHandler;
        input.MoveBegan -= InputManager_MoveBeganHandler;
    }

    void InputManager_MoveBeganHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        sender.MoveBegan -= InputManager_MoveBeganHandler;
        startingPos = touch.inputPosition;
    }

    void InputManager_MovedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        UpdateCount();
        if (touch.inputPosition.Y > startingPos.Y + Reach && myTooltip != null)
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
    }

    void UpdateCount() =>
        ShowCount(productDraggable.factory, productDraggable.product, availableCount, availableCountFrame, alsoBusy: true);
}
