namespace Pellorin.EndToEnd;

// Random actions of a player who uses the mouse in the city.
public sealed partial class AnythingGoesTests
{
    static readonly Vector2 screen = new(1280, 720);

    Action[] City =>
    [
        Tap, Tap, Tap,
        Hold, Hold,
        Drag, Drag, Drag,
        PressAnything, PressAnything, PressAnything, PressAnything, PressAnything,
        PressBack,
        Zoom,
        ChooseBuilding, ChooseBuilding,
        AcceptPlace,
        Sweep, Sweep, Sweep,
        TouchAnywhere, TouchAnywhere,
        WaitForSomeMinutes,
    ];

    void Tap() => Touch(RandomBuildingPosition());

    void Hold() => Touch(RandomBuildingPosition(), frames: 40);

    void TouchAnywhere() => Touch(Anywhere());

    /// <summary>Drags the lifted building at a random speed, or a random map element if nothing is lifted.</summary>
    void Drag()
    {
        var from = TileTouchHandler.DISPLACED_ELEMENT is { } lifted ? PlaceOf(lifted) : RandomBuildingPosition();
        DragTo([from, random.Next(2) == 0 ? RandomBuildingPosition() : Anywhere()], random.Next(4, 30));
    }

    /// <summary>
    /// Presses a random visible button, list row or page background. Leaves out the settings, because they could switch to another account.
    /// </summary>
    void PressAnything()
    {
        var buttons = App.Scenes.FindAll<Component>().OfType<IPointerClick>().Cast<Component>()
            .Where(button => button.SceneObject.Box is { } box
                && App.Ui.ObjectAt(box.WorldRectangle.Middle)?.GetInParents<IPointerClick>() == button)
            .Where(button => button.SceneObject.GetInParents<SettingsScreen>() == null).ToList();
        if (buttons.Count == 0)
            return;
        var button = Any(buttons).SceneObject;
        Note($"{button.Parent?.Name}/{button.Name} {button.GetInChildren<TextLocalization>()?.localizationKey}");
        Touch(button.Box.WorldRectangle.Middle);
    }

    void Zoom()
    {
        App.Input.Wheel = random.Next(-3, 4);
        Frame();
        App.Input.Wheel = 0;
    }

    /// <summary>Chooses a random building type after half a second, which is the time that the player needs in the menu.</summary>
    void ChooseBuilding()
    {
        Wait(0.5);
        if (Navigator.instance!.IsAnyScreenOpen() || PopupManager.instance!.openPopups.Count > 0)
            return;
        var kind = Any(MenuData.instance.Values.SelectMany(category => category)
            .Where(kind => kind.available && (!kind.rules.isTokenDecoration || kind.constructionRequirements.enough)).ToList());
        Note(kind.rules.name);
        SceneManager.instance!.CreateBuilding(kind, inLoop: random.Next(2) == 0);
    }

    void AcceptPlace()
    {
        if (Navigator.instance!.Peek() is ConstructionScreen)
            Click("accept");
    }

    /// <summary>
    /// Drags a product from the open screen of a field or animal over several buildings of the same type. Without such a screen, opens that
    /// of a random building.
    /// </summary>
    void Sweep()
    {
        if (Navigator.instance!.Peek() is not FactorySingleScreen { factory: { } maker })
        {
            if (!Building.EDIT_MODE && Any<Factory2>(other => other.state == Building.State.normal) is { } one)
            {
                CameraPan.instance!.MovetoImmediate(one.Transform.Position, new(0, -100));
                Pass(0.2);
                if (one.Alive() != null) // The game may be loading another city by now.
                    Touch(PlaceOf(one));
            }
            return;
        }
        Note(maker.typeString);
        if (App.Scenes.FindAll<FactoryAvailabledSingleItemRenderer>().ToList() is { Count: > 0 } rows)
            DragTo([Any(rows).SceneObject.Box.WorldRectangle.Middle, PlaceOf(maker),
                .. SceneManager.instance!.mapElements.GetAll(maker.type).Take(random.Next(6)).Select(PlaceOf)], 7);
    }

    void WaitForSomeMinutes() => Pass(random.Next(5, 1000), frame: 1);

    void DragTo(List<Vector2> places, int stepsBetween)
    {
        Note(string.Join(" to ", places));
        Touch([.. places.Zip(places.Skip(1),
            (from, to) => Enumerable.Range(0, stepsBetween + 1).Select(step => Vector2.Lerp(from, to, step / (float)stepsBetween)))
            .SelectMany(way => way)], inFrame: random.Next(1, 4));
    }

    Vector2 Anywhere() => new Vector2(random.NextSingle(), random.NextSingle()) * screen;

    Vector2 RandomBuildingPosition()
    {
        var seen = Things.Where(thing => PlaceOf(thing) == Vector2.Clamp(PlaceOf(thing), new(60), screen - new Vector2(60))).ToList();
        if (seen.Count == 0)
            return Anywhere();
        var thing = Any(seen);
        Note($"{thing.typeString} {thing.id}");
        return PlaceOf(thing);
    }

    /// <summary>
    /// Returns the position of a map element on the screen. The point is slightly beside the element's middle, which may be between two
    /// tiles.
    /// </summary>
    static Vector2 PlaceOf(MapElement thing) =>
        Vector2.Clamp(OnScreen(thing.Transform.Position + new Vector3(0.03f, 0, 0.03f)), new(5), screen - new Vector2(5));
}
