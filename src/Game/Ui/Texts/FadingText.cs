namespace Pellorin.Ui;

/// <summary>Fades the label on the same object out or in.</summary>
/// <remarks>This can also start automatically when the object becomes active. After fading out, the object is inactive.</remarks>
public sealed class FadingText : Component
{
    /// <summary>The speed at which the text fades out, as a change of opacity per second.</summary>
    public float fadeSpeed { get; init; } = 1;

    /// <summary>The speed at which the text fades in, as a change of opacity per second.</summary>
    public float appearSpeed { get; init; } = 1;

    /// <summary>The delay in seconds before the text starts to fade out.</summary>
    public float lifeTime { get; init; }

    /// <summary>The delay in seconds before the text starts to fade in.</summary>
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
