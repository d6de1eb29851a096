namespace Pellorin.Ui;

/// <summary>Arguments and handlers of the screens' events.</summary>
public static class ScreenEvent
{
    public delegate void ScreenEventHandler(Navigator sender, Args args);

    public sealed record Args(Navigator.ScreenType type, BaseScreen screen);
}
