/**
 * Answers that session recording is off, whatever the player or state.
 */
const Analytics = {
    AnalyticsController: {
        smartlookRecordSessionEnabled() {
            return false;
        },
    },
};
