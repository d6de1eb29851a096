const Shop = {
    ShopController: {
        init() {
        },

        // Whether each tab of the store is visible, in this order: gems, bundles, exchanges, sale.
        getTabsVisibilityStates() {
            return [true, true, true, Sale.kind() !== Sale.NONE];
        },

        inSpecialSelling() {
            return Sale.kind() !== Sale.NONE;
        },

        // The start of the current sale, in seconds of the server's clock, or 0 without a sale. bonusDeadline returns its end.
        bonusArrivalTime() {
            return Sale.kind() === Sale.NONE ? 0 : Sale.begin();
        },

        bonusDeadline() {
            return Sale.kind() === Sale.NONE ? 0 : Sale.begin() + Catalogue.terms.saleLength;
        },

        // Called when a purchase has been paid and verified.
        consumeFinished(packKey) {
        },
    },

    Packs: {
        // Returns the gem packs with the discount or bonus of the current sale. Bundles have their own tab.
        getPackSetWithProperDiscount(key) {
            return Catalogue.packs.filter(pack => pack.outcome.length === 1).map(Sale.apply);
        },
    },
};

// The formula "running_sale" of the rules calculates sales in the same way. Both use the same table of packs, which is "Catalogue" here.
const Sale = {
    NONE: 0,
    CHEAPER: 1,
    RICHER: 2,

    begin() {
        return Math.floor(_timestamp() / Catalogue.terms.saleInterval) * Catalogue.terms.saleInterval;
    },

    kind() {
        if (_timestamp() - Sale.begin() >= Catalogue.terms.saleLength)
            return Sale.NONE;
        return Math.floor(_timestamp() / Catalogue.terms.saleInterval) % 2 + 1;
    },

    apply(pack) {
        const { saleDiscount, saleBonus } = Catalogue.terms;
        if (Sale.kind() === Sale.CHEAPER)
            return {
                ...pack,
                cost: { ...pack.cost, value: Math.round(pack.cost.value * (100 - saleDiscount) / 100) },
                oldcost: pack.cost,
                discount: saleDiscount / 100,
            };
        const hasMore = Sale.kind() === Sale.RICHER && pack.outcome.length === 1;
        return !hasMore ? pack : {
            ...pack,
            // The price stays the same. The old price only makes the game show the badge.
            oldcost: pack.cost,
            discount: saleBonus,
            outcome: pack.outcome.map(item => ({ ...item, value: item.value + Math.floor(item.value * saleBonus + 0.001) })),
        };
    },
};
