const Player = {
    // Hears of everything the player does, in order: { Type, Timestamp, Parameters, SequenceNumber }.
    networkEventAdded(event) {
        QuestController.processEvent(event);
        TutorialController.processEvent(event);
    },

    levelUp(newLevel) {
        QuestController.levelUp(newLevel);
    },
};
