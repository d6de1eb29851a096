// The scripted tutorial. It is switched off, because new players get the step-by-step tutorial of the game itself.
const TutorialController = {
    init() {
    },

    isEnabled() {
        return false;
    },

    canOldTutorialStart() {
        return true;
    },

    processEvent(event) {
    },

    // A dialog, pointer or wait that the tutorial asked the game for has ended.
    stepActionFinishedForToken(token) {
    },

    touchDown() {
    },

    touchUp() {
    },

    heartbeat() {
    },
};
