// Quests by id. There are none yet.
const QuestController = {
    init() {
    },

    processEvent(event) {
    },

    isQuestButtonVisible() {
        return false;
    },

    getAllQuestIds() {
        return [];
    },

    getAllQuestIdsToShow() {
        return [];
    },

    getAllQuestIdsWithState(state) {
        return [];
    },

    getAllVisibleQuestIdsWithState(state) {
        return [];
    },

    getAllQuestIdsWithStateAndType(state, type) {
        return [];
    },

    // The quest that a tournament of the store begins with: none.
    getCafebazaarInitialQuestId() {
        return "";
    },

    cafebazaarEventMetadataKey() {
        return "";
    },

    checkExpiry() {
    },
};
