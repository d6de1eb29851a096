namespace Pellorin.Buildings;

/// <summary>The progress bar above a field or an animal, with an image of the item that the field or animal is producing.</summary>
public sealed class SingleFactoryProgressbar : BuildingProgressbar
{
    readonly Picture product = new() { PreservesAspect = true, CatchesTouches = false };
    Factory2? factory;

    SingleFactoryProgressbar() => gemButton.Clicked += FinishProduction;

    public static SceneObject Make()
    {
        var bar = new SingleFactoryProgressbar();
        return bar.Build(new("Product", new Box(64, 64)) { Kit.Picture("slot"), new SceneObject("Picture", Box.Fill(7)) { bar.product } });
    }

    public override void Init(Building building)
    {
        base.Init(building);
        factory = (Factory2)building;
        if (factory.producer is not { } running)
            return;
        product.Sprite = Kit.Sprite(running.type.ToString());
        Tick(running);
        running.TimeChange += Tick;
        factory.WorkingStateChange += Factory_WorkingStateChangeHandler;
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        factory?.producer?.TimeChange -= Tick;
        factory?.WorkingStateChange -= Factory_WorkingStateChangeHandler;
    }

    /// <summary>Updates the displayed remaining time and the price for finishing the item now, once a second.</summary>
    /// <remarks>Ignores a finished item, which the factory itself completes a moment later.</remarks>
    void Tick(Producer sender)
    {
        if (sender != factory!.producer || sender.remainingTime < 0)
            return;
        (slider.Max, slider.value) = (sender.productionTime, sender.elapsedTime);
        slider.OnValueChanged(slider.value);
        gemButton.Show(sender.GetGemForFinish());
    }

    void Factory_WorkingStateChangeHandler(Factory2 sender, FactoryEvent.FactoryStateArgs args)
    {
        if (args.newState != FactoryProduct.State.busy)
            SceneObject.Active = false;
    }

    void FinishProduction()
    {
        if (factory is not { producer: { remainingTime: > 0 } running } finished)
            return;
        var price = running.GetGemForFinish();
        if (!gemButton.Pay(price, Player.ResourceUpdateEvent.ProducerSkipWithGem))
            return;
        finished.FinishProduction(sendEvent: true);
        var next = FindNext(finished, running.type, isFree: price == 0);
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        next.Select(false);
    }

    /// <summary>
    /// Returns the busy factory to select after the player has finished the given product of a factory early, either for free or for gems.
    /// </summary>
    /// <remarks>
    /// If finishing was free, prefers another factory where it is free. Otherwise prefers a factory with the same product. Returns the
    /// finished factory if no other factory is busy.
    /// </remarks>
    static Factory2 FindNext(Factory2 finished, Resource.Type product, bool isFree)
    {
        var busy = new List<Factory2>();
        for (var next = _sceneManager.mapElements.GetNext(finished, true); next != finished && !busy.Contains(next);
            next = _sceneManager.mapElements.GetNext(next, true))
            if (next is Factory2 { workingState: FactoryProduct.State.busy, producer: not null } factory)
                busy.Add(factory);
        return (isFree ? busy.Find(factory => factory.producer!.GetGemForFinish() == 0) : null)
            ?? busy.Find(factory => factory.producer!.type == product) ?? busy.FirstOrDefault() ?? finished;
    }
}
