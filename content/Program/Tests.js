// Experiments: each answers what this player's group gets.
const Tests = {
    ResourceCountMultiplier: {
        // Goods are shown and counted this many times over. Asked for before init().
        getResourceCountMultiplier() {
            return 1;
        },
    },
};
