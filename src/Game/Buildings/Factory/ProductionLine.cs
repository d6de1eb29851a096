namespace Pellorin.Buildings;

/// <summary>
/// How the work of a factory goes on: one item after the other, each onto a free place of the shelf. The server works with
/// the same code, so a queue that was left alone stands where a running game would have it.
/// </summary>
public static class ProductionLine
{
    /// <summary>The start time of an empty place.</summary>
    const int Never = int.MaxValue;

    extension(FactoryData factory)
    {
        /// <summary>Puts what is finished onto the shelf, and begins what is next.</summary>
        /// <param name="now">Seconds since 1970.</param>
        /// <param name="productionTime">Seconds for one item of a kind.</param>
        /// <returns>The place of the item that is being made, or is finished and finds no room.</returns>
        public QueueData? Advance(int now, Func<int, int> productionTime)
        {
            while (true)
            {
                foreach (var done in factory.ProductLine.Where(place => place.IsBusy && place.FinishTime <= now))
                    if (factory.FreeShelf is { } shelf)
                    {
                        shelf.Set(FactoryProduct.State.storageReady, done.Product, done.FinishTime, done.StartTime);
                        done.Clear(FactoryProduct.State.free);
                    }

                // what was begun goes before what was ordered in the same second
                var next = factory.ProductLine.Where(place => !place.IsFree && place.StartTime != Never)
                    .MinBy(place => (place.StartTime, place.IsBusy ? 0 : 1));
                if (next is null or { IsBusy: true })
                    return next;
                next.Set(FactoryProduct.State.busy, next.Product, now + productionTime(next.Product), next.StartTime);
                if (next.FinishTime > now)
                    return next;
            }
        }

        /// <summary>Makes up for the time in which nobody looked: each item begins when the one before it was finished.</summary>
        public void CatchUp(int now, Func<int, int> productionTime)
        {
            while (factory.FreeShelf != null && factory.ProductLine.Where(place => place.IsBusy && place.FinishTime <= now)
                .MinBy(place => place.FinishTime) is { } done)
                factory.Advance(done.FinishTime, productionTime);
        }

        /// <summary>A place for another order.</summary>
        public QueueData? FreePlace => factory.ProductLine.Find(place => place.IsFree);

        /// <summary>A place for what is finished.</summary>
        public QueueData? FreeShelf => factory.StorageLine.Find(place => place.Status == (int)FactoryProduct.State.storageFree);
    }

    extension(QueueData place)
    {
        bool IsFree => place.Status == (int)FactoryProduct.State.free;

        bool IsBusy => place.Status == (int)FactoryProduct.State.busy;

        public void Set(FactoryProduct.State state, int product, int finishTime, int startTime) =>
            (place.Status, place.Product, place.FinishTime, place.StartTime) = ((int)state, product, finishTime, startTime);

        public void Clear(FactoryProduct.State state) => place.Set(state, product: 0, finishTime: 0, startTime: Never);
    }
}
