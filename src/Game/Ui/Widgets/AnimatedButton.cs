namespace Pellorin.Ui;

/// <summary>A button that the player can click only after its entrance animation has finished.</summary>
public sealed class AnimatedButton : Button
{
    public AnimatedButton() => Interactable = false;

    public void OkButtonAnimationCompleted() => Interactable = true;
}
