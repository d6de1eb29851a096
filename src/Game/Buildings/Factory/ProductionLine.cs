namespace Pellorin.Buildings;

/// <summary>Calculates which items of a factory's queue are finished, and which item is in production.</summary>
/// <remarks>
/// The items of the queue are made one after the other, and each finished item moves to a free slot of the factory's shelf. The server runs
/// the same code, so a queue advances in the same way whether the game is running or closed.
/// </remarks>
public static class ProductionLine
{
    /// <summary>The start time that a slot gets when its item is removed.</summary>
    const int Never = int.MaxValue;

    extension(FactoryData factory)
    {
        /// <summary>Moves finished items to the factory's shelf and starts the next item of the queue.</summary>
        /// <param name="now">The current time, in seconds since 1970.</param>
        /// <param name="productionTime">Returns the production time of a product in seconds.</param>
        /// <returns>
        /// The slot of the item in production, or of a finished item that waits for space on the shelf. Null if the queue is empty.
        /// </returns>
        public QueueData? Advance(int now, Func<int, int> productionTime)
        {
            while (true)
            {
                foreach (var done in factory.ProductLine.Where(slot => slot.IsBusy && slot.FinishTime <= now))
                    if (factory.FreeShelfSlot is { } shelf)
                    {
                        shelf.Set(FactoryProduct.State.storageReady, done.Product, done.FinishTime, done.StartTime);
                        done.Clear(FactoryProduct.State.free);
                    }

                // If two items have the same start time, the one in production goes before the one that has just been ordered.
                var next = factory.ProductLine.Where(slot => !slot.IsFree && slot.StartTime != Never)
                    .MinBy(slot => (slot.StartTime, slot.IsBusy ? 0 : 1));
                if (next is null or { IsBusy: true })
                    return next;
                next.Set(FactoryProduct.State.busy, next.Product, now + productionTime(next.Product), next.StartTime);
                if (next.FinishTime > now)
                    return next;
            }
        }

        /// <summary>Calculates what the factory has produced since the last update, for example while the computer was asleep.</summary>
        /// <remarks>Each item starts when the item before it was finished.</remarks>
        /// <param name="now">The current time, in seconds since 1970.</param>
        /// <param name="productionTime">Returns the production time of a product in seconds.</param>
        public void CatchUp(int now, Func<int, int> productionTime)
        {
            while (factory.FreeShelfSlot != null && factory.ProductLine.Where(slot => slot.IsBusy && slot.FinishTime <= now)
                .MinBy(slot => slot.FinishTime) is { } done)
                factory.Advance(done.FinishTime, productionTime);
        }

        /// <summary>A free slot in the factory's queue for another order, or null if the queue is full.</summary>
        public QueueData? FreeQueueSlot => factory.ProductLine.Find(slot => slot.IsFree);

        /// <summary>A free slot on the factory's shelf for a finished item, or null if the shelf is full.</summary>
        public QueueData? FreeShelfSlot => factory.StorageLine.Find(slot => slot.Status == (int)FactoryProduct.State.storageFree);
    }

    extension(QueueData slot)
    {
        bool IsFree => slot.Status == (int)FactoryProduct.State.free;

        bool IsBusy => slot.Status == (int)FactoryProduct.State.busy;

        public void Set(FactoryProduct.State state, int product, int finishTime, int startTime) =>
            (slot.Status, slot.Product, slot.FinishTime, slot.StartTime) = ((int)state, product, finishTime, startTime);

        public void Clear(FactoryProduct.State state) => slot.Set(state, product: 0, finishTime: 0, startTime: Never);
    }
}
