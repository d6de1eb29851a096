namespace Pellorin.Hud;

/// <summary>What was spent drops into the place that takes it, and shrinks.</summary>
public sealed class ReducedItem : FloatingItem
{
    /// <summary>The places from which items fall differ by this share of their position.</summary>
    const float randStartPosValueRange = 0.1f;

    const float heightOnScreen = 80;
    const float heightInCity = 0.5f;

    /// <summary>The amount has a minus sign.</summary>
    public bool showMines { get; set; } = true;

    public float sourceScale { get; set; }
    public float finalScale { get; set; }

    /// <summary>Where it comes from, if not from somewhere above.</summary>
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
        Delay(StartReduceAnimation, delay);
    }

    void StartReduceAnimation()
    {
        ScaleTo(finalScale, duration, Ease.OutSine);
        App.Tweens.MoveInWorld(SceneObject, destination, duration, Ease.OutSine, onEnd: Remove);
    }

    static float RandomShare() => (Random.Shared.NextSingle() * 2 - 1) * randStartPosValueRange;
}
