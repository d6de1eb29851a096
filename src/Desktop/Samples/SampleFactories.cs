namespace Pellorin.Desktop;

/// <summary>Opens the screens of fields, animals and laboratories while they are working.</summary>
static class SampleFactories
{
    /// <summary>
    /// Opens a laboratory with a finished product, a product in production, a waiting product, and a slot that the player can buy.
    /// </summary>
    public static void OpenQueue()
    {
        var laboratory = Find(factory => factory.type == MapElement.Type.sense);
        for (var i = 0; i < 2; i++)
            laboratory.Produce(new("strongEars"));
        // Selecting the laboratory would first open an explanation, so the screen is opened directly.
        Navigator.instance!.Push(Navigator.ScreenType.factoryqueued, new(laboratory, null));
    }

    /// <summary>Selects a growing field, so that its progress bar is visible.</summary>
    public static void ShowField()
    {
        var field = Find(factory => factory is { type: MapElement.Type.fruitProducer, workingState: FactoryProduct.State.wait });
        field.Produce(field.availableProducts[0]);
        field.Select(false);
        CameraPan.instance!.Moveto(field.Transform.Position, default);
    }

    /// <summary>Selects a hungry camel, so that the game offers food for it.</summary>
    /// <remarks>Camels eat two types of food.</remarks>
    public static void Feed() =>
        Find(factory => factory is { type: MapElement.Type.camel, workingState: FactoryProduct.State.wait }).Select(false);

    public static void Sell() => PopupManager.instance!.Add(PopupManager.PopupType.systemSell, new Dictionary<string, object>
    {
        ["storage"] = SceneManager.instance!.mapElements.GetAll(MapElement.Type.storage)[0],
        ["requirment"] = new Requirement("carrot", 1),
        ["overlayEnabled"] = true,
    });

    static Factory2 Find(Func<Factory2, bool> fits) => SceneManager.instance!.mapElements.OfType<Factory2>().First(fits);
}
