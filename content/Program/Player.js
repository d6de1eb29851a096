const Player = {
    // Hears of everything the player does, in order: { Type, Timestamp, Parameters, SequenceNumber }.
    networkEventAdded(event) {
        TutorialController.processEvent(event);
        QuestController.processEvent(event);
    },

    levelUp(newLevel) {
    },
};
