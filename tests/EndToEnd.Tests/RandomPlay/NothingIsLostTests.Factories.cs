/*
 * Each action picks a random fitting building or item with the run's seeded generator, and does
 * nothing if none fits. The test shuffles the entries of Production among its other actions and
 * performs each entry once, so one listed twice happens twice per run. Place purchases and sales
 * end in AcceptIfOpen, which confirms the popup if one is open.
 */
namespace Pellorin.EndToEnd;

// Random actions of a player who produces and sells goods.
public sealed partial class NothingIsLostTests
{
    Action[] Production =>
    [
        ProduceAnything,
        ProduceAnything,
        () => Any<Factory2>(maker => maker.workingState == FactoryProduct.State.ready)?.Collect(0),
        () => Any<Factory2>(maker => maker.workingState == FactoryProduct.State.ready)?.Collect(0),
        FinishProductForGems,
        () => BuyPlace(Any<Factory2>(maker => maker.data!.ProductLine.Count < maker.maxQueues), maker => maker.IncreaseQueue()),
        () => BuyPlace(Any<Factory2>(maker => maker.data!.StorageLine.Count < maker.maxStorage), maker => maker.IncreaseStorage()),
        SellAnything,
    ];

    void ProduceAnything()
    {
        // The count check comes before the random index, because indexing an empty list would
        // throw.
        if (Any<Factory2>(maker => maker.state == Building.State.normal && maker.data!.FreeQueueSlot != null) is { } factory
            && factory.availableProducts.FindAll(product => !product.locked && product.requirements.enough) is { Count: > 0 } products)
            factory.Produce(products[random.Next(products.Count)]);
    }

    void FinishProductForGems()
    {
        // Starting a product first makes it likelier that some factory is busy.
        ProduceAnything();
        // The gems must be consumed first; if that fails, production continues.
        if (Any<Factory2>(maker => maker.workingState == FactoryProduct.State.busy) is { producer: { } running } factory
            && PurchaseManager.instance!.TryToConsumeGem(running.GetGemForFinish(), Player.ResourceUpdateEvent.ProducerSkipWithGem, ""))
            factory.FinishProduction(sendEvent: true);
    }

    void BuyPlace(Factory2? factory, Action<Factory2> offer)
    {
        if (factory == null)
            return;
        offer(factory);
        AcceptIfOpen<ConsumeGemPopup>();
    }

    void SellAnything()
    {
        // Sorting makes the choice depend on the seed, not on the storage's key order.
        var stock = Player.storage.allKeis.Where(item => !item.isToken && Player.storage.Count(item) > 0).Order().ToList();
        if (stock.Count == 0)
            return;
        // Offers one unit of the chosen item; Single throws unless the map has exactly one
        // Storage.
        PopupManager.instance!.Add(PopupManager.PopupType.systemSell, new Dictionary<string, object>
        {
            ["storage"] = SceneManager.instance!.mapElements.OfType<Storage>().Single(),
            ["requirment"] = new Requirement(stock[random.Next(stock.Count)].ToString(), 1),
        });
        AcceptIfOpen<SystemSellPopup>();
    }
}
