const Shop = {
    ShopController: {
        init() {
        },

        // In the order of the store's tabs: gems, bundles, exchanges, and what is on sale.
        getTabsVisibilityStates() {
            return [true, true, true, Sale.kind() !== Sale.NONE];
        },

        inSpecialSelling() {
            return Sale.kind() !== Sale.NONE;
        },

        // When the sale began and when it ends, in seconds of the server's clock; 0 without one.
        bonusArrivalTime() {
            return Sale.kind() === Sale.NONE ? 0 : Sale.begin();
        },

        bonusDeadline() {
            return Sale.kind() === Sale.NONE ? 0 : Sale.begin() + Catalogue.terms.saleLength;
        },

        // A purchase is paid and verified.
        consumeFinished(packKey) {
        },
    },

    Packs: {
        // Gems, at the price or with the bonus of the day. Bundles have a tab of their own.
        getPackSetWithProperDiscount(key) {
            return Catalogue.packs.filter(pack => pack.outcome.length === 1).map(Sale.apply);
        },
    },
};

// The rules reckon the same way: see "running_sale". Both know the packs from one table, here as "Catalogue".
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
            oldcost: pack.cost, // it costs the same: only the badge shows
            discount: saleBonus,
            outcome: pack.outcome.map(item => ({ ...item, value: item.value + Math.floor(item.value * saleBonus + 0.001) })),
        };
    },
};
