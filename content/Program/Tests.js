// A/B tests. Each function returns the value for the player's group.
const Tests = {
    ResourceCountMultiplier: {
        // Goods are shown and counted this many times over. Asked for before init().
        getResourceCountMultiplier() {
            return 1;
        },
    },
};
