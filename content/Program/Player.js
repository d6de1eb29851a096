const Player = {
    // Called for each event of the player, in order. An event has the form { Type, Timestamp, Parameters, SequenceNumber }.
    networkEventAdded(event) {
        QuestController.processEvent(event);
        TutorialController.processEvent(event);
    },

    levelUp(newLevel) {
        QuestController.levelUp(newLevel);
    },
};
