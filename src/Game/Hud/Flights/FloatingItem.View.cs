namespace Pellorin.Hud;

// Defines how the flying icons look, on the screen and in the city.
public abstract partial class FloatingItem
{
    /// <summary>The width and height of an icon in the city before it is scaled down, in drawing units (a tile is 64 units long).</summary>
    const float sizeInCity = 192;

    readonly Picture __icon2D = new() { PreservesAspect = true, CatchesTouches = false };
    readonly SkeletonGraphic __skeleton = new() { CatchesTouches = false };
    readonly Label __label2D = Kit.Caption(30);
    readonly SpriteRenderer __icon3D = new() { Layer = SortingLayer.MapUI, Size = new(sizeInCity) };
    readonly TextRenderer __label3D = new() { Layer = SortingLayer.MapUI, Order = 1, Text = AmountInCity() };

    public static void RegisterTemplates()
    {
        Templates.Add(nameof(AchievedItem), () => new AchievedItem().BuildOnScreen(64));
        Templates.Add(nameof(ExplodeItem), () => new ExplodeItem().BuildOnScreen(64));
        Templates.Add(nameof(ReducedItem), () => new ReducedItem().BuildOnScreen(48));
        Templates.Add(nameof(ReducedItem) + "_3D", () => new ReducedItem { is3D = true }.BuildInCity());
        Templates.Add(nameof(RewardItem), RewardItem.Build);
    }

    protected SceneObject BuildOnScreen(float size) => new(GetType().Name, new Box(size, size))
    {
        this,
        new SceneObject("Image", Box.Fill()) { __icon2D },
        new SceneObject("Skeleton", Box.Fill()) { __skeleton },
        new SceneObject("Amount", new Box(200, 40)) { __label2D },
    };

    SceneObject BuildInCity() => new(GetType().Name + "_3D")
    {
        this,
        __icon3D,
        new SceneObject("Amount", new() { LocalPosition = WorldView.Up * -0.3f }) { __label3D },
    };

    static TextLayout AmountInCity() => new()
    {
        Anchor = Anchor.Center, FontSize = 90, IsBold = true, Wraps = false, Outline = new(9, Kit.Night),
    };

    string label
    {
        set => __label2D.Text = __label3D.Text.Text = value;
    }

    void Show()
    {
        // Experience often flies beside money. If both amounts were below their icons, they would look like a single number.
        if (!is3D)
            __label2D.Box.AnchoredPosition = new(0, SceneObject.Box.Height * (type == Resource.Type.xp ? 0.65f : -0.4f));
        var isToken = type.isToken;
        var sprite = isToken ? null : Kit.Sprite(type.ToString().Replace("_", ""));
        __icon2D.Sprite = __icon3D.Sprite = sprite;
        __skeleton.Data = isToken
            ? ResourceManager.GetSkeleton(
                ((MapElement.Type)((int)type + fromTokenToBuilding)).ToString(), ResourceManager.SkeletonType.world)
            : null;
    }

    protected void SetAlpha(float alpha)
    {
        __icon2D.Alpha = __skeleton.Alpha = __label2D.Alpha = alpha;
        __icon3D.Alpha = __label3D.Alpha = alpha;
    }
}
