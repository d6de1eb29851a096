namespace Pellorin.Buildings;

/// <summary>A seed, an animal's food or the sickle, which the player drags from the screen of a field or an animal over the city.</summary>
/// <remarks>If the scripted tutorial is enabled, an animated hand shows new players how to drag it.</remarks>
public sealed class FactoryAvailabledSingleItemRenderer : BaseItemRenderer
{
    const int LastLevelWithHint = 2;

    readonly Picture _icon = new() { PreservesAspect = true };
    readonly Picture ghost = new() { PreservesAspect = true, CatchesTouches = false };
    readonly Picture ghostHand = new(Kit.Sprite("hand")) { PreservesAspect = true, CatchesTouches = false };
    readonly SceneObject ghostView, availableCountFrame, lockView;
    readonly TextLocalization availableCount;

    /// <summary>The second and third item that an animal eats, shown in a smaller size beside the first item.</summary>
    readonly ItemAmount[] otherFoods = [new(), new()];

    FactoryItemRendererData? factoryItemRendererData;

    /// <summary>Identifies the running animation that shows new players how to drag the item.</summary>
    /// <remarks>Each start of the animation creates a new key, so that the previous animation stops.</remarks>
    string ghostKey = "";

    /// <summary>Whether the player is already dragging. The animation that shows new players how to drag the item then pauses.</summary>
    bool isTouchDown;

    FactoryAvailabledSingleItemRenderer()
    {
        (availableCount, availableCountFrame) = ProductDraggableTooltipTrigger.BuildCount();
        lockView = new("Lock", Box.At(0, 0, 46, 46, Anchor.BottomRight), active: false) { Kit.Picture("lock") };
        ghostView = new("Ghost", Box.Fill(10), active: false)
        {
            ghost,
            new SceneObject("Hand", Box.At(-26, -30, 80, 80, Anchor.BottomRight)) { ghostHand },
        };
    }

    public Product? product => factoryItemRendererData?.product;

    public static SceneObject Build()
    {
        var row = new FactoryAvailabledSingleItemRenderer();
        return new("Product", Box.Fill())
        {
            row,
            new SingleFactoryTooltipTrigger(),
            Kit.Picture("cell"),
            new SceneObject("Icon", Box.Fill(14)) { row._icon },
            new SceneObject("OtherFoods", Box.At(192, 0, 180, 84, Anchor.Right))
            {
                new Row { Spacing = 12, Align = Anchor.Left }, BuildTile(row.otherFoods[0]), BuildTile(row.otherFoods[1]),
            },
            row.lockView,
            row.availableCountFrame,
            row.ghostView,
        };
    }

    public override void SetData(object data)
    {
        factoryItemRendererData = (FactoryItemRendererData)data;
        var (maker, made) = factoryItemRendererData;
        var isFood = maker is { workingState: FactoryProduct.State.wait, isAnimal: true } && made.requirements.Count > 0;
        ghost.Sprite = Kit.Sprite(isFood ? made.requirements[0].name : made.name + "Req");
        _icon.Sprite = ghost.Sprite?.As(IsLocked(made) ? Look.Grey : Look.Plain);
        _icon.Color = Color.White.WithAlpha(IsLocked(made) ? 0.5f : 1);
        for (var i = 0; i < otherFoods.Length; i++)
        {
            otherFoods[i].SceneObject.Active = isFood && made.requirements.Count > i + 1;
            if (otherFoods[i].SceneObject.Active)
                otherFoods[i].Set(made.requirements[i + 1]);
        }
        lockView.Active = IsLocked(made);
        ShowIcon(true);
        ShowCount(true);
        StartTutorialDragGhost();
    }

    /// <summary>Whether the second or third item that an animal eats is displayed at the given screen position.</summary>
    public bool HasOtherFoodAt(Vector2 position) =>
        Array.Exists(otherFoods, food => food.SceneObject.Active && food.SceneObject.Box.Contains(position));

    public void ShowIcon(bool visible) => _icon.SceneObject.Active = visible;

    public void ShowCount(bool visible)
    {
        if (visible)
            ProductDraggableTooltipTrigger.ShowCount(factoryItemRendererData?.factory, product, availableCount, availableCountFrame,
                alsoBusy: false);
        else
            availableCountFrame.Active = false;
    }

    public void DisableTutorialDragGhost() => isTouchDown = true;

    public void EnableTutorialDragGhost() => isTouchDown = false;

    public void StopTutorialDragGhost() => ghostKey = "";

    protected override void OnDestroyed()
    {
        StopTutorialDragGhost();
        base.OnDestroyed();
    }

    static SceneObject BuildTile(ItemAmount food)
    {
        var tile = Kit.Item(food, 84);
        tile.Add(Kit.Picture("cell"));
        return tile;
    }

    /// <summary>Whether the player's level is too low for the given product.</summary>
    /// <remarks>Tools have no level and are never locked.</remarks>
    static bool IsLocked(Product product) => !product.isTool && product.locked;

    void StartTutorialDragGhost()
    {
        ghostView.Active = false;
        if (product == null || _player.level > LastLevelWithHint || IsLocked(product))
            return;
        ghostKey = Guid.NewGuid().ToString();
        RunTutorialDragGhost(ghostKey).LogFailure(this);
    }

    async Task RunTutorialDragGhost(string key)
    {
        if (TrainingManager2.instance is not { } tutorial || !await tutorial.isTutorial2Enabled())
            return;
        try
        {
            await Wait(1);
            while (tutorial.isAnimationDialogPresent)
                await Wait(1);
            await Wait(1);
            while (ghostKey == key)
                await ShowGesture(key);
        }
        finally
        {
            if (ghostKey == key || ghostKey == "")
            {
                isTouchDown = false;
                if (!IsDestroyed)
                {
                    App.Tweens.Stop(ghostView);
                    ghostView.Active = false;
                }
            }
        }
    }

    async Task ShowGesture(string key)
    {
        App.Tweens.Stop(ghostView);
        ghostView.Active = true;
        Fade(0);
        while (isTouchDown)
            await Wait(2);
        if (IsDestroyed)
            return;
        ghostView.Transform.LocalPosition = Vector3.Zero;
        App.Tweens.Value(ghostView, 0, 0.5f, Fade, 0.3f, Ease.Linear);
        var up = GUIUtils.canvas!.Box.Height / 2 - 10; // The hand moves up to the selected factory, which is in the middle of the window.
        App.Tweens.Value(ghostView, 0, 1, way => ghostView.Transform.LocalPosition = new(-50 * MathF.Sin(way * MathF.PI), up * way, 0), 4,
            Ease.InOutBack);
        App.Tweens.Value(ghostView, 0.5f, 0, Fade, 0.4f, Ease.Linear, 2.5f);
        for (var i = 0; i < 55 && !isTouchDown && ghostKey == key; i++)
            await Wait(0.1);
    }

    void Fade(float alpha)
    {
        if (isTouchDown)
            alpha = 0;
        ghost.Color = ghostHand.Color = Color.White.WithAlpha(alpha);
    }

    static Task Wait(double seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), App.Clock);
}
