namespace Pellorin.Buildings;

/// <summary>A bar that appears above an animal for a moment and shows how close the animal is to its next level.</summary>
public sealed class InteractCountProgressbar : DravelObject, ILateFrameHook
{
    const float fadeInDuration = 0.1f, visibilityDuration = 1, fadeOutDuration = 0.1f;

    /// <summary>The height above the animal, in world units, at which the bar appears before it moves up a little.</summary>
    const float startingYPosition = 0.4f;

    /// <summary>The height above the animal, in world units, at which the bar stops after it has moved up a little.</summary>
    const float endingYPosition = 0.45f;

    static readonly InteractCountProgressbarColorData
        grasslandColor = Colors((0.75f, 0.85f, 0.34f), (0.25f, 0.16f, 0.45f), (0.17f, 0.08f, 0.38f), (0.53f, 0.72f, 0.98f)),
        desertColor = Colors((1, 0.76f, 0.09f), (0.48f, 0, 0.23f), (0.54f, 0, 0.01f), (1, 0.99f, 0.32f)),
        mountainColor = Colors((0.69f, 1, 0.44f), (0.23f, 0.23f, 0.28f), (0.23f, 0.23f, 0.28f), (1, 1, 1)),
        rainforestColor = Colors((0.15f, 0.7f, 0.33f), (0.03f, 0.18f, 0.12f), (0.04f, 0.23f, 0.16f), (0.01f, 0.8f, 0.53f)),
        poleColor = Colors((0.51f, 0.85f, 0.87f), (0.08f, 0.19f, 0.38f), (0, 0.12f, 0.34f), (1, 1, 1)),
        oceanColor = Colors((0.36f, 0.9f, 0.71f), (0.02f, 0.25f, 0.28f), (0.01f, 0.14f, 0.15f), (1, 1, 1)),
        otherColor = new(Color.White, Color.White, Color.White, Color.White);

    readonly Building building;
    float height = startingYPosition;

    InteractCountProgressbar(Building building) => this.building = building;

    /// <summary>
    /// Shows a bar above the given building, which must be an animal, for about a second. The bar shows how close the animal is to its next
    /// level.
    /// </summary>
    /// <returns>The bar's object. It destroys itself after it has faded out.</returns>
    public static SceneObject Show(Building building)
    {
        var (next, previous) = (building.GetNextInteractCountCheckpoint(), building.GetPreviousInteractCountCheckpoint());
        var bar = new SceneObject("InteractCountProgressbar", new Box(150, 34))
        {
            new Canvas { Order = CanvasOrder.BuildingBars }, new CanvasGroup { Alpha = 0, CatchesTouches = false },
            new InteractCountProgressbar(building),
        };
        if (next == 0)
            bar.Add(new SceneObject("Grown", Box.Fill()) { Kit.Caption(24), new TextLocalization("animal_grown") });
        else
            AddSlider(bar, ColorsOf(building.assetRules?.habitat), building.interactCount - previous, next - previous);
        GUIUtils.canvas!.SceneObject.Add(bar);
        return bar;
    }

    protected override void OnStarted()
    {
        OnLateFrame();
        App.Tweens.Fade(SceneObject, 1, fadeInDuration, onEnd: () =>
            App.Tweens.Fade(SceneObject, 0, fadeOutDuration, delay: visibilityDuration, onEnd: SceneObject.Destroy));
        App.Tweens.Value(SceneObject, startingYPosition, endingYPosition, value => height = value,
            fadeInDuration + visibilityDuration + fadeOutDuration, Ease.OutSine);
    }

    public void OnLateFrame()
    {
        if (building.IsDestroyed)
            SceneObject.Destroy();
        else
            Transform.Position = new(_mainCamera.View.ToScreen(building.Transform.Position + new Vector3(0, height, 0)), 0);
    }

    static void AddSlider(SceneObject bar, InteractCountProgressbarColorData colors, int count, int step)
    {
        // The game shows amounts of stored goods multiplied by this factor. The bar uses it too, so that its numbers match the amounts that
        // the player sees when collecting the animal's product.
        var shown = Player.instance!.GetResourceMultiplier(Resource.Type.carrot);
        var fill = new SceneObject("Fill", Box.Fill()) { new Picture(Kit.Sprite("pill")) { Color = colors.sliderInnerColor } };
        var slider = new CustomSlider
        {
            Interactable = false, DisabledColor = Color.White, Max = shown * step, rectFill = fill, format = CustomSlider.labelFormat.Ratio,
            label = Kit.Caption(19),
        };
        slider.value = shown * count;
        bar.Add(new SceneObject("Sparks", Box.Fill())
        {
            new ParticleGraphic
            {
                Particles = new()
                {
                    Sprite = Kit.Sprite("twinkle"), Delay = fadeInDuration, Duration = visibilityDuration, Lifetime = 0.6f, Rate = 26,
                    Area = new(150, 20),
                    Speed = 70, Size = 20, Colors = [colors.gradientStartColor, colors.gradientStartColor, colors.gradientEndColor],
                },
            },
        });
        bar.Add(new SceneObject("Frame", Box.Fill()) { new Picture(Kit.Sprite("pill")) { Color = colors.sliderFrameColor } });
        bar.Add(new SceneObject("Slider", Box.Fill(new(4, 4, 4, 4))) { slider, fill });
        bar.Add(new SceneObject("Text", Box.Fill()) { slider.label });
    }

    static InteractCountProgressbarColorData ColorsOf(string? habitat) => habitat switch
    {
        "grassland" => grasslandColor,
        "desert" => desertColor,
        "mountain" => mountainColor,
        "rainforest" => rainforestColor,
        "polar" => poleColor,
        "ocean" => oceanColor,
        _ => otherColor,
    };

    static InteractCountProgressbarColorData Colors(params ReadOnlySpan<(float R, float G, float B)> colors) =>
        new(Of(colors[0]), Of(colors[1]), Of(colors[2]), Of(colors[3]));

    static Color Of((float R, float G, float B) color) => new(color.R, color.G, color.B);
}
