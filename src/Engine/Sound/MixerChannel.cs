namespace Pellorin.Engine;

/// <summary>Controls the volume of many sounds together, such as all music.</summary>
public sealed class MixerChannel
{
    /// <summary>The volume in decibels at which the channel becomes silent.</summary>
    const float Silence = -80;

    /// <summary>
    /// The change in volume of all sounds in this channel: 0 changes nothing, 6 is about twice as loud, and -80 is silent.
    /// </summary>
    public float Decibels { get; set; }

    internal float Gain => Decibels <= Silence ? 0 : MathF.Pow(10, Decibels / 20);
}
