namespace Pellorin.Engine;

/// <summary>How an animation speeds up and slows down. "In" curves start slowly, "Out" curves end slowly.</summary>
public enum Ease
{
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce,
}

public static class Eases
{
    /// <summary>
    /// Converts the elapsed fraction of an animation's time, from 0 to 1, into the fraction of the movement that is done.
    /// </summary>
    /// <remarks>Some curves go below 0 or above 1 for a while.</remarks>
    public static float At(this Ease ease, float time)
    {
        if (ease == Ease.Linear || time is <= 0 or >= 1)
            return Math.Clamp(time, 0, 1);
        var (family, kind) = Math.DivRem((int)ease - 1, 3);
        return kind switch
        {
            0 => In(family, time, 1),
            1 => 1 - In(family, 1 - time, 1),
            _ when time < 0.5f => In(family, 2 * time, 1.525f) / 2,
            _ => 1 - In(family, 2 - 2 * time, 1.525f) / 2,
        };
    }

    /// <summary>
    /// Calculates a curve that starts slowly: returns the fraction of the movement that is done at time <paramref name="t"/>, which runs
    /// from 0 to 1.
    /// </summary>
    /// <remarks>A curve that ends slowly is the same one, reversed.</remarks>
    /// <param name="family">The type of the curve, in the order of <see cref="Ease"/>: 0 for sine, 1 for quadratic, and so on.</param>
    /// <param name="swing">How far a "Back" curve first moves in the opposite direction, as a factor.</param>
    static float In(int family, float t, float swing) => family switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => MathF.Pow(2, 10 * (t - 1)),
        6 => 1 - MathF.Sqrt(1 - t * t),
        7 => t * t * ((1.70158f * swing + 1) * t - 1.70158f * swing),
        8 => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
        _ => 1 - Bounce(1 - t),
    };

    static float Bounce(float t)
    {
        const float Height = 7.5625f;
        return t switch
        {
            < 1 / 2.75f => Height * t * t,
            < 2 / 2.75f => Height * (t -= 1.5f / 2.75f) * t + 0.75f,
            < 2.5f / 2.75f => Height * (t -= 2.25f / 2.75f) * t + 0.9375f,
            _ => Height * (t -= 2.625f / 2.75f) * t + 0.984375f,
        };
    }
}
