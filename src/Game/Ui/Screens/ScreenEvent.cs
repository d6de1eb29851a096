namespace Pellorin.Ui;

/// <summary>The delegates and arguments of the events that screens raise.</summary>
public static class ScreenEvent
{
    public delegate void ScreenEventHandler(Navigator sender, Args args);

    public sealed record Args(Navigator.ScreenType type, BaseScreen screen);
}
