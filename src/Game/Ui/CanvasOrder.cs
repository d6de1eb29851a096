namespace Pellorin.Ui;

/// <summary>What lies on top of what. The city lies below all of it.</summary>
static class CanvasOrder
{
    public const int LoadingPage = 100;

    /// <summary>Also above the loading page: a load that fails says so.</summary>
    public const int Popups = 200;
}
