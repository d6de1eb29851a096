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

    // Called when a dialog, pointer or wait that the tutorial has requested ends.
    stepActionFinishedForToken(token) {
    },

    touchDown() {
    },

    touchUp() {
    },

    heartbeat() {
    },
};
