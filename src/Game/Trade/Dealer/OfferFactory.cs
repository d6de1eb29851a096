namespace Pellorin.Trade;

/// <summary>Creates the offers of the next trader in the trade center.</summary>
/// <remarks>The trader sells products from high, medium and low levels for money, and building materials for gems.</remarks>
public sealed class OfferFactory(TradeCenter tradeCenter)
{
    const string Icon = "bundle";

    readonly Random random = new();

    public StorePacks GetNewOffers(bool fastForward)
    {
        var unlocked = Product.GetAll().Where(product => (product.isProduct || product.isRandomItem) && !product.locked).ToList();
        var candidates = unlocked.Where(product => product.isProduct && product.isAvailableForFactories)
            .OrderBy(product => product.unlockLevel).ToList();
        List<Outcome> outcomes = [];
        AddGroup("Expert", "Experts");
        AddGroup("Medium", "Mediums");
        AddGroup("Primary", "Primaries");
        var rears = unlocked.Where(product => product.isRandomItem).ToList();
        for (var left = Number("numOffers") - outcomes.Count; left > 0 && rears.Count > 0; left--)
            outcomes.Add(new(rears[random.Next(rears.Count)], Draw(Number("minNumRears"), Number("maxNumRears"))));

        var arrivalTime = ArrivalTime(fastForward);
        var packs = new StorePacks { arrivalTime = arrivalTime, deadline = arrivalTime + tradeCenter.sellingCoolDown };
        packs.AddRange(outcomes.Select(Offer));
        if (tradeCenter.level < Number("maxLevel"))
            packs.Add(new("", StorePack.Type.purchase, Icon, new("none", tradeCenter.level + 1), []));
        packs.BackupOfferData();
        return packs;

        void AddGroup(string one, string many)
        {
            var (from, to) = ((int)(Share($"min{many}Ratio") * candidates.Count), (int)(Share($"max{many}Ratio") * candidates.Count));
            for (var i = Number($"num{one}Offers"); i > 0 && candidates.Count > 0; i--)
            {
                var chosen = candidates[Math.Min(Draw(from, to), candidates.Count - 1)];
                outcomes.Add(new(chosen, Draw(Number($"minNum{many}"), Number($"maxNum{many}"))));
            }
        }
    }

    /// <summary>
    /// Returns the time at which the next trader arrives, in seconds since 1970. The trader arrives now if fastForward is true.
    /// </summary>
    /// <remarks>The trader also arrives now after a long absence of the player.</remarks>
    int ArrivalTime(bool fastForward)
    {
        var (now, last, pause) = (TimeManagerCore.UtcNowTimestamp, tradeCenter.packs, tradeCenter.waitingCoolDown);
        return fastForward || last.Count == 0 || last.deadline > 0 && now >= last.deadline + pause ? now : now + pause;
    }

    StorePack Offer(Outcome outcome)
    {
        var cost = outcome.product.isRandomItem ? new Requirement("gem", GemPrice(outcome)) : new("money", MoneyPrice(outcome));
        var dealers = AppController.instance!.assetsData.players;
        return new(dealers[random.Next(dealers.Length)], StorePack.Type.exchange, Icon, cost, [outcome]);
    }

    int GemPrice(Outcome outcome) => (int)(Share("systemBuyRatio") * ScriptEngine.instance!.EvaluateFormula("pearl_missing_resource",
        ("n", outcome.name), ("c", outcome.count), ("p", 0)).AsInt);

    /// <summary>Returns the price of an offer in money, rounded down to full hundreds.</summary>
    int MoneyPrice(Outcome outcome) =>
        tradeCenter.GetVariable("tradePrice", ("product_price", outcome.product.price),
            ("count", outcome.count)).AsInt / 100 * 100;

    int Draw(int from, int to) => to > from ? random.Next(from, to) : from;

    int Number(string name) => tradeCenter.GetVariable(name).AsInt;

    float Share(string name) => tradeCenter.GetVariable(name).AsFloat;
}
