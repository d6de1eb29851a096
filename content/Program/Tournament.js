const WEEK = 7 * 24 * 60 * 60;

// A weekly challenge for a single player, who has one day to complete it after starting it.
const Tournament = {
    FIRST_LEVEL: 8,
    LENGTH: 24 * 60 * 60,
    // The game recognizes the quests of the store's tournaments by this prefix.
    PREFIX: "cafebazaar_",

    goal() {
        return new Goal("serve 10");
    },

    // Returns the tournament that is in progress, has a reward to collect, or comes next.
    current() {
        const last = QuestController.progress.tournament;
        if (!last && QuestController.level < this.FIRST_LEVEL)
            return [];
        const isOver = last && (last.isExpired || last.isCollected);
        const week = last && !isOver ? last.week : Math.max(Math.floor(_timestamp() / WEEK), last ? last.week + 1 : 0);
        return [new TimedQuest(week)];
    },

    find(id) {
        return QuestController.progress && id?.startsWith(this.PREFIX) ? new TimedQuest(Number(id.substring(this.PREFIX.length))) : undefined;
    },

    expire(now) {
        const last = QuestController.progress.tournament;
        if (!last || last.isCollected || last.isExpired || now < last.end || last.count >= this.goal().number)
            return;
        last.isExpired = true;
        if (_env === "server")
            _write("inbox_tournament_lost");
    },
};

class TimedQuest {
    type = "TimedQuest";
    title = "quest_tournament";
    reward = [[Items.gem, 15]];

    constructor(week) {
        this.week = week;
        this.goal = Tournament.goal();
    }

    // The player's progress in this tournament, or undefined if the player has not started it.
    get run() {
        const last = QuestController.progress.tournament;
        return last?.week === this.week ? last : undefined;
    }

    getId() {
        return Tournament.PREFIX + this.week;
    }

    getState() {
        const { run } = this;
        if (!run)
            return this.week < (QuestController.progress.tournament?.week ?? 0) ? "Done" : "Locked";
        return run.isCollected ? "Done" : run.count >= this.goal.number ? "RewardReady" : run.isExpired ? "Expired" : "InProgress";
    }

    count(event) {
        if (this.getState() === "InProgress")
            this.run.count = this.goal.add(this.run.count, event);
    }

    collect() {
        QuestController.progress.tournament = { ...this.run, week: this.week, isCollected: true };
    }

    canBeUnlocked() {
        return this.getState() === "Locked" && _timestamp() >= this.getMinUnlockTime();
    }

    // On the server, the event contains the time at which the player started the tournament.
    unlockQuest(now = _timestamp()) {
        if (this.getState() === "Locked")
            QuestController.change(() => {
                QuestController.progress.tournament = { week: this.week, end: now + Tournament.LENGTH, count: 0 };
            });
    }

    getMinUnlockTime() {
        return this.week * WEEK;
    }

    getDeadline() {
        return this.run?.end ?? 0;
    }

    getProgress() {
        return (this.run?.count ?? 0) / this.goal.number;
    }

    getProgressText() {
        return _localize("quest_progress", [String(this.run?.count ?? 0), String(this.goal.number)]);
    }

    // Before the tournament starts, the text says what the player has to do for which reward, because the clock starts with the first click.
    getDescriptionText() {
        return this.getState() === "Locked"
            ? _localize("quest_tournament_locked", [this.goal.number, Tournament.LENGTH / 3600, this.reward[0][1]].map(String))
            : _localize(this.title, [String(this.goal.number)]);
    }

    getHint() {
        return this.goal.hint();
    }

    getChildren() {
        return [];
    }
}
