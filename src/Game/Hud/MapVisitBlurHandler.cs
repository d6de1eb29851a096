using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Hud;

/// <summary>Darkens the city before a journey to another one, and brightens it afterwards.</summary>
public sealed class MapVisitBlurHandler : DravelObject
{
    public static MapVisitBlurHandler? instance => Single<MapVisitBlurHandler>.Instance;

    public bool IsAnimationPlaying { get; private set; }

    public void StartFadeOutAnimation() => Play(0.5f);

    public void StartFadeInAnimation() => Play(0.8f);

    void Play(float seconds)
    {
        IsAnimationPlaying = true;
        Delay(() => IsAnimationPlaying = false, seconds);
    }
}
