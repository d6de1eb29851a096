namespace Pellorin.Ui;

/// <summary>The drawing order of each canvas: a canvas with a higher number covers those with lower numbers.</summary>
/// <remarks>All of these canvases cover the city.</remarks>
static class CanvasOrder
{
    /// <summary>The drawing order of the bars above animals, which show how close an animal is to its next level.</summary>
    public const int BuildingBars = 5;

    public const int Counters = 10;

    /// <summary>The drawing order of the speech bubble of the mentor, the character who guides the player.</summary>
    public const int Mentor = 11;

    /// <summary>The drawing order of the progress bar of the selected building.</summary>
    /// <remarks>
    /// The bar covers the counters and the mentor's speech bubble, because the player must be able to click the price on the bar.
    /// </remarks>
    public const int SelectedBar = 12;

    /// <summary>
    /// The drawing order of the invisible layer that catches touches on the city, and on the counters at the edges of the window, while a
    /// tooltip is open.
    /// </summary>
    public const int Blocker = 15;

    public const int Screens = 20;

    /// <summary>The drawing order of the layer that darkens the city while the player moves to another city.</summary>
    public const int CityTransition = 50;

    public const int LoadingPage = 100;

    /// <summary>The drawing order of the opening story, which new players see before the game starts.</summary>
    /// <remarks>Popups cover the story, so that the player sees the message about a lost connection.</remarks>
    public const int Story = 150;

    /// <summary>The drawing order of popups.</summary>
    /// <remarks>Popups also cover the loading page, so that the player sees why loading has failed.</remarks>
    public const int Popups = 200;

    /// <summary>The drawing order of the canvas that holds flying items, tooltips, alerts and dragged products.</summary>
    /// <remarks>This canvas is named "Canvas". It covers popups, because these elements can also start in a popup.</remarks>
    public const int OverPopups = 300;

    /// <summary>
    /// The drawing order of the invisible layer that blocks all touches while the game reloads or the tutorial requires it.
    /// </summary>
    public const int BlockerOfAll = 400;
}
