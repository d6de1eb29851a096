// A/B tests. Each function returns the value for the player's group.
const Tests = {
    ResourceCountMultiplier: {
        // The factor by which the game multiplies the number of items that it shows. The game calls this function before init().
        getResourceCountMultiplier() {
            return 1;
        },
    },
};
