namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a button for an action that may cost gems.</summary>
/// <remarks>A paid action needs a second click as confirmation, so its first click does not finish the tutorial step.</remarks>
public sealed class GemButtonTrainingListener : ButtonTrainingListener
{
    protected override void Button_ClickedHandler()
    {
        if (Get<StateButton>() is not { buttonActivation: true })
            base.Button_ClickedHandler();
    }
}
