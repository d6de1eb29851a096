namespace Pellorin.Ui;

/// <summary>
/// The numbers that determine which canvas is drawn in front. A canvas with a higher number covers those with lower numbers, and all of
/// them cover the city.
/// </summary>
static class CanvasOrder
{
    /// <summary>The drawing order of the progress bars above buildings in the city.</summary>
    public const int BuildingBars = 5;

    public const int Counters = 10;

    /// <summary>
    /// The drawing order of the selected building's progress bar. It covers the counters, because the player must be able to click the
    /// price on the bar.
    /// </summary>
    public const int SelectedBar = 12;

    /// <summary>The drawing order of the mentor's speech bubble. It covers the progress bars of buildings, and a click closes it.</summary>
    public const int Mentor = 13;

    /// <summary>
    /// The drawing order of the invisible layer that catches touches on the city and the counters while a tooltip is open.
    /// </summary>
    public const int Blocker = 15;

    public const int Screens = 20;

    /// <summary>The drawing order of the layer that darkens the city while the player moves to another city.</summary>
    public const int CityTransition = 50;

    public const int LoadingPage = 100;

    /// <summary>
    /// The drawing order of the opening story. Popups cover it, so that the player sees the message about a lost connection.
    /// </summary>
    public const int Story = 150;

    /// <summary>The drawing order of popups. They also cover the loading page, so that the player sees why loading has failed.</summary>
    public const int Popups = 200;

    /// <summary>
    /// The drawing order of the canvas with flying items, tooltips, alerts and dragged products, which is named "Canvas". It covers popups,
    /// because these elements can also start in a popup.
    /// </summary>
    public const int OverPopups = 300;

    /// <summary>
    /// The drawing order of the invisible layer that catches all touches, during a restart or when the tutorial requires it.
    /// </summary>
    public const int BlockerOfAll = 400;
}
