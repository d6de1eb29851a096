// The scripted tutorial. It is off: new players get the step-driven one.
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
