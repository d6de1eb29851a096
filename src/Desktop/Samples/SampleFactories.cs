namespace Pellorin.Desktop;

/// <summary>Fields and laboratories at work.</summary>
static class SampleFactories
{
    /// <summary>One item runs, one waits, one place can be bought, and something is finished.</summary>
    public static void OpenQueue()
    {
        var laboratory = Find(factory => factory.type == MapElement.Type.sense);
        for (var i = 0; i < 2; i++)
            laboratory.Produce(new("strongEars"));
        Navigator.instance!.Push(Navigator.ScreenType.factoryqueued, new(laboratory, null)); // a tap would explain it first
    }

    /// <summary>With its bar.</summary>
    public static void ShowField()
    {
        var field = Find(factory => factory is { type: MapElement.Type.fruitProducer, workingState: FactoryProduct.State.wait });
        field.Produce(field.availableProducts[0]);
        field.Select(false);
        CameraPan.instance!.Moveto(field.Transform.Position, default);
    }

    /// <summary>The camel eats two kinds.</summary>
    public static void Feed() => Find(factory => factory is { type: MapElement.Type.camel, workingState: FactoryProduct.State.wait }).Select(false);

    public static void Sell() => PopupManager.instance!.Add(PopupManager.PopupType.systemSell, new Dictionary<string, object>
    {
        ["storage"] = SceneManager.instance!.mapElements.GetAll(MapElement.Type.storage)[0],
        ["requirment"] = new Requirement("carrot", 1),
        ["overlayEnabled"] = true,
    });

    static Factory2 Find(Func<Factory2, bool> fits) => SceneManager.instance!.mapElements.OfType<Factory2>().First(fits);
}
