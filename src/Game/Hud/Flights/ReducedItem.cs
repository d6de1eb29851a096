namespace Pellorin.Hud;

/// <summary>An icon of something that the player has spent, which drops into the building or button that uses the item.</summary>
/// <remarks>The icon shrinks while it drops.</remarks>
public sealed class ReducedItem : FloatingItem
{
    /// <summary>The maximum random offset of an icon's start position, as a fraction of the position's coordinates.</summary>
    /// <remarks>It lets several icons start at different positions.</remarks>
    const float randStartPosValueRange = 0.1f;

    const float heightOnScreen = 80;
    const float heightInCity = 0.5f;

    /// <summary>Whether the displayed amount has a minus sign.</summary>
    public bool showMines { get; set; } = true;

    public float sourceScale { get; set; }
    public float finalScale { get; set; }

    /// <summary>The position from which the icon drops, or null for a random position above its destination.</summary>
    public Vector3? start { get; set; }

    protected override string Sign => showMines ? "-" : "";

    protected override void Begin(float delay)
    {
        var source = destination = Transform.Position;
        Transform.Position = start ?? source + source * new Vector3(RandomShare(), RandomShare(), RandomShare());
        if (is3D)
            Transform.LocalPosition += new Vector3(0, heightInCity, 0);
        else if (start == null)
            Transform.LocalPosition += new Vector3(0, heightOnScreen, 0);
        SetScale(type == Resource.Type.gem ? sourceScale / 2 : sourceScale);
        // Items that have to wait for others would cover each other's amounts.
        SetAlpha(0);
        Delay(StartReduceAnimation, delay);
    }

    void StartReduceAnimation()
    {
        SetAlpha(1);
        ScaleTo(finalScale, duration, Ease.OutSine);
        App.Tweens.MoveInWorld(SceneObject, destination, duration, Ease.OutSine, onEnd: Remove);
    }

    static float RandomShare() => (Random.Shared.NextSingle() * 2 - 1) * randStartPosValueRange;
}
