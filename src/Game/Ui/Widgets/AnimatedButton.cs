namespace Pellorin.Ui;

/// <summary>A button that can be used once its entrance is over.</summary>
public sealed class AnimatedButton : Button
{
    public AnimatedButton() => Interactable = false;

    public void OkButtonAnimationCompleted() => Interactable = true;
}
