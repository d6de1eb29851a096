namespace Pellorin.Ui;

/// <summary>What lies on top of what. The city lies below all of it.</summary>
static class CanvasOrder
{
    /// <summary>What belongs to a building of the city.</summary>
    public const int Bars = 5;

    public const int Counters = 10;

    /// <summary>Of the selected building, which may lie below a counter: its price wants to be tapped.</summary>
    public const int SelectedBar = 12;

    /// <summary>What she says is not crossed by bars; a click puts it away.</summary>
    public const int Mentor = 13;

    /// <summary>Takes the touches for the city and the counters while a card is open.</summary>
    public const int Blocker = 15;

    public const int Screens = 20;

    /// <summary>Lies over a city that one leaves or comes to.</summary>
    public const int Dark = 50;

    public const int LoadingPage = 100;

    /// <summary>Popups come above it: a lost connection says so.</summary>
    public const int Story = 150;

    /// <summary>Also above the loading page: a load that fails says so.</summary>
    public const int Popups = 200;

    /// <summary>Of the canvas named "Canvas": flights, cards, alerts and what is dragged can begin in a popup, too.</summary>
    public const int OverPopups = 300;

    public const int BlockerOfAll = 400;
}
