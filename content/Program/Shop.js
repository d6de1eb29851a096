const Shop = {
    ShopController: {
        init() {
        },

        // In the order of the store's tabs: gems, bundles, exchanges, second gem list.
        getTabsVisibilityStates() {
            return [true, false, false, false];
        },

        inSpecialSelling() {
            return false;
        },

        // When the packs on sale came and when they go, in seconds of the server's clock; 0 for no such time.
        bonusArrivalTime() {
            return 0;
        },

        bonusDeadline() {
            return 0;
        },

        // A purchase is paid and verified.
        consumeFinished(packKey) {
        },
    },

    Packs: {
        getPackSetWithProperDiscount(key) {
            return [];
        },
    },
};
