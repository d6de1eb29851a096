namespace Pellorin.Ui;

/// <summary>Lets the text beside it fade out and go, or appear, whenever it becomes active.</summary>
public sealed class FadingText : Component
{
    /// <summary>Of the full strength, in a second.</summary>
    public float fadeSpeed { get; init; } = 1;

    /// <inheritdoc cref="fadeSpeed"/>
    public float appearSpeed { get; init; } = 1;

    /// <summary>Seconds before it fades.</summary>
    public float lifeTime { get; init; }

    /// <summary>Seconds before it appears.</summary>
    public float startTime { get; init; }

    public bool fadeOnEnabling { get; init; }
    public bool appearOnEnabling { get; init; }

    public void StartFading() => App.Tweens.Fade(SceneObject, 0, 1 / fadeSpeed, Ease.Linear, lifeTime, () =>
    {
        Get<Label>()!.Alpha = 1;
        SceneObject.Active = false;
    });

    public void StartAppearing()
    {
        Get<Label>()!.Alpha = 0;
        App.Tweens.Fade(SceneObject, 1, 1 / appearSpeed, Ease.Linear, startTime);
    }

    protected override void OnActivated()
    {
        if (fadeOnEnabling)
            StartFading();
        else if (appearOnEnabling)
            StartAppearing();
    }
}
