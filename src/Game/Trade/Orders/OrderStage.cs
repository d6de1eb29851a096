namespace Pellorin.Trade;

/// <summary>The part of the order station's screen where the selected customer appears beside a planet and says something.</summary>
/// <remarks>The next customer can appear while the previous one is still leaving.</remarks>
public sealed class OrderStage : DravelObject
{
    const float Speed = 1.3f;

    static readonly Vector3 planetThere = new(10, 10, 0);

    readonly SkeletonGraphic[] characterSkeleton = [new(), new()];
    readonly SkeletonGraphic planetSkeleton = new();
    readonly TextLocalization characterName = new(), infoText = new();
    readonly SceneObject characterTextBubble;

    int characterSkeletonIndex;
    bool characterIsIdle, planetIsLeavingScreen = true;
    Action? appear;

    public OrderStage() => characterTextBubble = new("Bubble", Box.At(-16, -16, 340, 146, Anchor.TopRight))
    {
        Kit.Picture("card"),
        new SceneObject("Name", Box.At(20, -10, 290, 32, Anchor.TopLeft))
        {
            new Label { FontSize = 22, IsBold = true, Color = Kit.Ink, Anchor = Anchor.Left }, characterName,
        },
        new SceneObject("Text", Box.Fill(new(20, 44, 18, 18)))
        {
            new Label { FontSize = 22, SmallestSize = 13, Wraps = true, Color = Kit.Ink, Anchor = Anchor.TopLeft }, infoText,
        },
    };

    /// <summary>The animated figure of the current customer.</summary>
    /// <remarks>A second image shows the previous customer, who may still be leaving.</remarks>
    public SkeletonGraphic Character => characterSkeleton[characterSkeletonIndex];

    /// <summary>The position of the customer's planet while it is hidden beyond the edge of the stage.</summary>
    /// <remarks>This is the left edge, or the right edge for right-to-left text.</remarks>
    Vector3 HiddenPlanetPosition => new(((Box)Transform).IsRightToLeft ? 300 : -300, -300, 0);

    public SceneObject Build() => new("Stage", Box.Fill())
    {
        this,
        Kit.Picture("stage"),
        new SceneObject("Space", new Box { AnchorMin = Vector2.Zero, AnchorMax = Vector2.One, Size = new(-8), Clips = true })
        {
            new SceneObject("Planet", Box.At(-190, 20, 230, 230))
            {
                new SceneObject("Drawing", Box.Fill(), active: false) { planetSkeleton },
            },
            new SceneObject("Character1", Box.At(72, 8, 300, 258, Anchor.BottomLeft), active: false) { characterSkeleton[0] },
            new SceneObject("Character2", Box.At(72, 8, 300, 258, Anchor.BottomLeft), active: false) { characterSkeleton[1] },
        },
        characterTextBubble,
    };

    /// <summary>Removes the customer and the planet from the stage at once, without an animation.</summary>
    public void Clear()
    {
        CancelDelays();
        App.Tweens.Stop(planetSkeleton.SceneObject);
        App.Tweens.Stop(characterTextBubble);
        planetSkeleton.SceneObject.Active = false;
        planetIsLeavingScreen = true;
        characterTextBubble.Transform.LocalScale = new(0, 0, 1);
        foreach (var skeleton in characterSkeleton)
            skeleton.SceneObject.Active = false;
    }

    /// <summary>Shows the given customer and what the customer says, after the given delay in seconds.</summary>
    /// <param name="info">The text key of what the customer says.</param>
    /// <param name="delay">The previous customer leaves during this time.</param>
    public void Show(OrderCharacter character, string info, float delay)
    {
        appear = () => Appear(character, info);
        Delay(Come, delay);
    }

    /// <summary>Lets the current customer leave the stage. A customer who was served celebrates first.</summary>
    public void Leave(bool celebrates)
    {
        CancelDelays();
        if (Character.State?.Current(0)?.Animation != "leaving")
            if (characterIsIdle && Character.SceneObject.Active)
                Character.State!.Set(0, celebrates ? "celebrating" : "leaving", loop: false);
            else
            {
                Character.SceneObject.Active = false;
                var other = characterSkeleton[1 - characterSkeletonIndex];
                if (other.State?.Current(0)?.Animation is not ("leaving" or "celebrating"))
                    other.SceneObject.Active = false;
            }
        characterIsIdle = false;
        if (!planetIsLeavingScreen)
            App.Tweens.Move(planetSkeleton.SceneObject, HiddenPlanetPosition, 0.5f, Ease.InCirc);
        planetIsLeavingScreen = true;
        App.Tweens.Stop(characterTextBubble);
        App.Tweens.Scale(characterTextBubble, new(0, 0, 1), 0.3f, Ease.OutExpo);
        characterSkeletonIndex = 1 - characterSkeletonIndex;
    }

    void Come() => appear?.Invoke();

    void Appear(OrderCharacter character, string info)
    {
        characterIsIdle = false;
        Character.SceneObject.Active = true;
        Character.Data = ResourceManager.GetSkeleton(GetImageName(character.Type), ResourceManager.SkeletonType.overlay);
        Character.TimeScale = Speed;
        Character.State?.Set(0, "appearing", loop: false).MixDuration = 0;
        Character.State?.Queue(0, "idle", loop: true);
        Character.Step(0);
        Delay(BeIdle, 0.4f);

        var planet = planetSkeleton.SceneObject;
        planetSkeleton.Data = ResourceManager.GetSkeleton(character.planet, ResourceManager.SkeletonType.world);
        planetSkeleton.State?.Set(0, "idle", loop: true);
        App.Tweens.Stop(planet);
        planet.Transform.LocalPosition = HiddenPlanetPosition;
        planet.Active = true;
        App.Tweens.Move(planet, planetThere, 0.7f, Ease.OutCirc, delay: 0.7f);
        planetIsLeavingScreen = false;

        characterName.SetText(true, character.Type.ToString());
        infoText.SetText(true, info);
        Delay(Speak, 0.7f);
    }

    void BeIdle() => characterIsIdle = true;

    void Speak()
    {
        App.Tweens.Stop(characterTextBubble);
        characterTextBubble.Transform.LocalScale = new(0, 0, 1);
        App.Tweens.Scale(characterTextBubble, Vector3.One, 0.3f, Ease.OutBack);
    }

    /// <summary>Returns the name of the image for a customer of the given type.</summary>
    /// <remarks>The customer Crystallin has a second variant for Persian players, which the game rules can switch on.</remarks>
    internal static string GetImageName(MapElement.Type type) =>
        type == MapElement.Type.crystallin && _localization.locale == Localization.Locales.fa_IR
            && _scriptEngine.GetConstant("CRYSTALLIN_SENSOR_ACTIVATOR") == "1"
                ? type + "-sensored"
                : type.ToString();
}
