namespace Pellorin.Hud;

/// <summary>
/// One of many icons that scatter when the player receives items, and then fly to the on-screen counter for this item type.
/// </summary>
public sealed class ExplodeItem : FloatingItem
{
    protected override void Begin(float delay) => SetAlpha(0);

    /// <summary>Starts the movement of the icon.</summary>
    /// <remarks>All icons that scatter together are created first, so that they can start at the same time.</remarks>
    public void StartAnimation()
    {
        SetAlpha(1);
        SetScale(0.75f);
        MoveTowardsDestination(0, RandomShare(), duration, delay: duration / 10);
        MoveTowardsDestination(1, RandomShare(), duration, delay: duration / 10, onEnd: OnThrowComplete);
        PlaySound("order-done", 0.7f);
    }

    void OnThrowComplete()
    {
        FlyIntoCounter(Random.Shared.NextSingle() * duration / 2, OnCollectComplete);
        PlaySound("coin", 0.8f);
    }

    void OnCollectComplete()
    {
        _player.UpdateAppropriateGUI(type, true);
        Remove();
    }

    static float RandomShare() => Random.Shared.NextSingle() * 2 - 1;
}
