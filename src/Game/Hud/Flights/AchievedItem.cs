namespace Pellorin.Hud;

/// <summary>
/// An icon of something that the player has received, which flies to the on-screen counter for this item type, such as the gem counter.
/// </summary>
public class AchievedItem : FloatingItem
{
    const float wayUp = 100;

    /// <summary>
    /// Whether the icon flies to the on-screen counter for its item type, instead of rising and fading where the player has received the
    /// item.
    /// </summary>
    public bool hasDestination { get; set; } = true;

    protected override void Begin(float delay)
    {
        SetAlpha(0);
        SetScale(0.2f);
        Delay(hasDestination ? Throw : Raise, delay);
    }

    protected virtual void Throw()
    {
        SetAlpha(1);
        ScaleTo(1, duration / 2, onEnd: () => FlyIntoCounter(0, OnCollectComplete));
        MoveTowardsDestination(0, 0.7f, duration / 2);
    }

    void Raise()
    {
        SetAlpha(1);
        ScaleTo(0.8f, duration / 2, onEnd: OnCollectComplete);
        App.Tweens.MoveAxis(SceneObject, 1, Transform.LocalPosition.Y + wayUp, duration / 2);
        App.Tweens.Value(SceneObject, 1, 0, SetAlpha, duration / 2);
    }

    void OnCollectComplete()
    {
        _player.UpdateAppropriateGUI(type, true);
        PlaySound("draggable-pick", 0.8f);
        Remove();
    }
}
