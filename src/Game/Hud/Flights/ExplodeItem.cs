namespace Pellorin.Hud;

/// <summary>A piece of a burst, which scatters around its source and then gathers in the counter.</summary>
public sealed class ExplodeItem : FloatingItem
{
    protected override void Begin(float delay) => SetAlpha(0);

    /// <summary>All pieces of a burst are made first, and then fly together.</summary>
    public void StartAnimation()
    {
        SetAlpha(1);
        SetScale(0.75f);
        Approach(0, RandomShare(), duration, delay: duration / 10);
        Approach(1, RandomShare(), duration, delay: duration / 10, onEnd: OnThrowComplete);
        PlaySound("order-done", 0.7f);
    }

    void OnThrowComplete()
    {
        Land(Random.Shared.NextSingle() * duration / 2, OnCollectComplete);
        PlaySound("coin", 0.8f);
    }

    void OnCollectComplete()
    {
        _player.UpdateAppropriateGUI(type, true);
        Remove();
    }

    static float RandomShare() => Random.Shared.NextSingle() * 2 - 1;
}
