namespace Pellorin.Hud;

/// <summary>A reward grows in the middle of the screen and shines, until it is touched or a moment has passed.</summary>
public sealed class RewardItem : AchievedItem
{
    const float secondsInMiddle = 1;

    readonly Picture shine = Kit.Picture("shine");

    readonly Button button = new() { DisabledColor = Color.White };

    public static SceneObject Build()
    {
        var item = new RewardItem();
        item.shine.CatchesTouches = false;
        item.button.Clicked += item.HandleOnClick;
        var view = item.BuildOnScreen(150);
        view.Add(item.button);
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
        button.Interactable = true;
        PlaySound("reward", 0.8f);
    }

    void OnRewardAppearComplete() => Delay(Throw, secondsInMiddle);

    protected override void Throw()
    {
        button.Interactable = false;
        CancelDelays();
        App.Tweens.Stop(SceneObject);
        base.Throw();
    }

    void HandleOnClick()
    {
        App.Tweens.Fade(shine.SceneObject, 0, 0.3f);
        Throw();
    }
}
