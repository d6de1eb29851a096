namespace Pellorin.Hud;

/// <summary>
/// An icon of a reward, which grows in the middle of the screen and then flies to the on-screen counter for its item type.
/// </summary>
/// <remarks>The icon starts to fly after a moment, or when the player presses it.</remarks>
public sealed class RewardItem : AchievedItem
{
    const float secondsInMiddle = 1;

    readonly Picture shine = Kit.Picture("shine");

    /// <summary>Controls whether the icon catches touches.</summary>
    /// <remarks>On the way to its counter, the icon must not block the buttons that it passes.</remarks>
    readonly CanvasGroup touches = new();

    public static SceneObject Build()
    {
        var item = new RewardItem();
        item.shine.CatchesTouches = false;
        var view = item.BuildOnScreen(150);
        view.Add(new Button(item.HandleOnClick));
        view.Add(item.touches);
        view.Add(new SceneObject("Shine", Box.Fill(-110)) { item.shine });
        view.Children[^1].SiblingIndex = 0;
        return view;
    }

    protected override void Begin(float delay)
    {
        SetScale(0);
        ScaleTo(1, duration, Ease.OutBack, delay, onEnd: OnRewardAppearComplete);
        App.Tweens.Move(SceneObject, Vector3.Zero, duration, Ease.OutBack, delay);
        App.Tweens.Rotate(shine.SceneObject, 360, 12, Ease.Linear, loop: Loop.Restart);
        shine.Alpha = 1;
        touches.CatchesTouches = true;
        PlaySound("reward", 0.8f);
    }

    void OnRewardAppearComplete() => Delay(Throw, secondsInMiddle);

    protected override void Throw()
    {
        touches.CatchesTouches = false;
        CancelDelays();
        App.Tweens.Stop(SceneObject);
        if (type.isStorageResource || type == Resource.Type.storage)
            _player.FireAchieveHappen(true); // The warehouse counter is hidden until something flies to it.
        base.Throw();
    }

    void HandleOnClick()
    {
        App.Tweens.Fade(shine.SceneObject, 0, 0.3f);
        Throw();
    }
}
