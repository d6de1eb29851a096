using Pellorin.Ui;

namespace Pellorin.Tutorial;

/// <summary>Shows how something is done.</summary>
public sealed class TrainingAnimationPopup : BasePopup
{
    public enum animationState { produce, collect }
}
