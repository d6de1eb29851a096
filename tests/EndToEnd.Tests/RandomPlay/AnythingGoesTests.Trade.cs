namespace Pellorin.EndToEnd;

// Random actions of a player who trades, buys and collects rewards.
public sealed partial class AnythingGoesTests
{
    Action[] Trade =>
    [
        OpenPlace, OpenPlace,
        OpenQuests,
        PressBack,
        .. Enumerable.Repeat<Action>(PressAnything, 14),
        WaitForSomeMinutes,
    ];

    /// <summary>
    /// Opens the page of a random building for trade. Does nothing while a popup is open, because the page would cover it.
    /// </summary>
    void OpenPlace()
    {
        if (PopupManager.instance!.openPopups.Count > 0)
            return;
        Navigator.instance!.PopAll(quick: false);
        Wait(0.5);
        var place = Any([MapElement.Type.order, MapElement.Type.caravansary, MapElement.Type.tradeCenter, MapElement.Type.shop]);
        Note(place);
        Tap(SceneManager.instance!.mapElements.GetAll(place)[0]);
    }

    void OpenQuests()
    {
        if (PopupManager.instance!.openPopups.Count > 0)
            return;
        if (random.Next(2) == 0)
            Navigator.instance!.Push(Navigator.ScreenType.quest);
        else
            PopupManager.instance.Add(PopupManager.PopupType.achievement);
    }
}
