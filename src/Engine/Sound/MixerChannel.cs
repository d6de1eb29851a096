namespace Pellorin.Engine;

/// <summary>Turns many sounds up and down together, such as all music.</summary>
public sealed class MixerChannel
{
    /// <summary>From here on nothing is heard.</summary>
    const float Silence = -80;

    /// <summary>0 changes nothing, 6 is about twice as loud, -80 is silence.</summary>
    public float Decibels { get; set; }

    internal float Gain => Decibels <= Silence ? 0 : MathF.Pow(10, Decibels / 20);
}
