namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a button that costs gems. What is free takes one click, a price asks for a second.</summary>
public sealed class GemButtonTrainingListener : ButtonTrainingListener
{
    protected override void Button_ClickedHandler()
    {
        if (Get<StateButton>() is not { buttonActivation: true })
            base.Button_ClickedHandler();
    }
}
