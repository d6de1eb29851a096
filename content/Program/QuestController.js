// All quests of the player. The server also runs this program and processes the same events, so it has the same state as the client.
// Only the server stores the progress after a session, in the player's setting "quests". Without this setting, as in the city of another
// player, there are no quests.
//
// progress: { chapters: { number: { counts, collected } }, next, tournament: { week, end, count, isExpired, isCollected } }
// A chapter opens when the player reaches the level with its number. It closes when all of its rewards have been collected. "next" is the
// first chapter that has not been opened yet.
const QuestController = {
    progress: null,
    level: 0,
    made: {},

    init() {
        const kept = _getMetadata("quests");
        this.level = _player.level;
        if (kept) {
            this.progress = this.renew(JSON.parse(kept));
            // The player may have reached the level of a new chapter since the last session.
            this.openChapters();
        } else if (_env === "server") {
            this.progress = { chapters: {}, next: Math.min(this.level, Object.keys(Chapters).length) };
            this.change(() => this.openChapters());
        }
    },

    // Converts progress from older versions, which had only one chapter at a time.
    renew({ chapter, isOpen, counts, collected, ...others }) {
        return chapter ? { chapters: isOpen ? { [chapter]: { counts, collected } } : {}, next: chapter + (isOpen ? 1 : 0), ...others } : others;
    },

    isInitialized() {
        return this.progress !== null;
    },

    processEvent(event) {
        if (!this.progress)
            return;
        const id = event.Parameters?.questId;
        if (event.Type === "OnQuestRewardCollected")
            this.collectReward(id);
        else if (event.Type === "OnQuestUnlock")
            this.getQuest(id)?.unlockQuest(event.Timestamp);
        else
            this.change(() => {
                Tournament.expire(event.Timestamp);
                for (const quest of this.current())
                    quest.count?.(event);
            });
    },

    levelUp(level) {
        this.level = level;
        if (this.progress)
            this.change(() => this.openChapters());
        _emitEvent("QuestButtonVisibilityUpdated", {});
    },

    // The server trusts the client about which quests are finished, but pays each reward only once.
    collectReward(id) {
        const quest = this.getQuest(id);
        if (!quest || quest.getState() === "Done")
            return;
        this.change(() => {
            quest.collect();
            for (const [type, value] of quest.reward)
                _player.AddResource({ type, value }, "RewardCollect", id);
        });
        _emitEvent("QuestRewardCollected", { id });
    },

    // Also finds quests that have ended, because the client requests them when it is notified of their end.
    getQuest(id) {
        return this.current().find(quest => quest.getId() === id) ?? Tournament.find(id)
            ?? this.chapter(Number(/^chapter(\d+)/.exec(id)?.[1])).find(quest => quest.getId() === id);
    },

    isQuestButtonVisible() {
        return this.progress !== null && this.level > 1;
    },

    getAllQuestIds() {
        return this.current().map(quest => quest.getId());
    },

    // The tournament comes first, unless the player has to wait for it. Quests with a reward to collect come next.
    getAllQuestIdsToShow() {
        const isWaiting = quest => quest.type === "TimedQuest" && _timestamp() < quest.getMinUnlockTime();
        const place = quest => isWaiting(quest) ? 2 : quest.type === "TimedQuest" ? 0 : quest.getState() === "RewardReady" ? 1 : 2;
        const quests = this.current().filter(quest => quest.getState() !== "Done");
        // If only a tournament is left that starts in more than a day, the list is empty. The screen then says that the next level brings
        // new quests. A tournament that starts sooner stays in the list, because it may start while the game is running.
        const isDaysAway = quest => isWaiting(quest) && quest.getMinUnlockTime() - _timestamp() > 24 * 60 * 60;
        const isNextLevelAwaited = quests.every(isDaysAway) && Chapters[this.progress?.next];
        return isNextLevelAwaited ? [] : quests.sort((one, other) => place(one) - place(other)).map(quest => quest.getId());
    },

    getAllQuestIdsWithState(state) {
        return this.select(quest => quest.getState() === state);
    },

    getAllVisibleQuestIdsWithState(state) {
        return this.getAllQuestIdsWithState(state);
    },

    getAllQuestIdsWithStateAndType(state, type) {
        return this.select(quest => quest.type === type && quest.getState() === state);
    },

    // Returns the player's first tournament, which the game explains before it starts.
    getCafebazaarInitialQuestId() {
        return this.progress && !this.progress.tournament ? Tournament.current()[0]?.getId() ?? "" : "";
    },

    cafebazaarEventMetadataKey() {
        return "";
    },

    checkExpiry() {
        if (this.progress)
            this.change(() => Tournament.expire(_timestamp()));
    },

    // Returns all open quests. The newest chapter comes first, because it fits the player's level.
    current() {
        return this.progress ? [...Object.keys(this.progress.chapters).reverse().flatMap(number => this.chapter(Number(number))), ...Tournament.current()] : [];
    },

    // Returns the goals of a chapter and the quest for completing all of them. Cached, because each event needs all open quests.
    chapter(number) {
        return this.made[`${number}: ${Chapters[number]}`] ??= this.make(number);
    },

    make(number) {
        const goals = (Chapters[number]?.split(",") ?? []).map((text, index) => new ChapterQuest(number, index, new Goal(text)));
        return goals.length ? [...goals, new SuperQuest(number, goals)] : [];
    },

    select(condition) {
        return this.current().filter(condition).map(quest => quest.getId());
    },

    // Also updates the counts of open chapters, because their goals may have changed since they were opened.
    openChapters() {
        const { progress } = this;
        for (; progress.next <= this.level && Chapters[progress.next]; progress.next++)
            progress.chapters[progress.next] = { counts: [], collected: [] };
        for (const [number, run] of Object.entries(progress.chapters))
            run.counts = (Chapters[number]?.split(",") ?? []).map((text, index) => new Goal(text).begin(run.counts[index]));
    },

    // Returns the state of a quest whose chapter is not open.
    stateOfOther(chapter) {
        return chapter < this.progress.next ? "Done" : "Locked";
    },

    // Changes the progress, and notifies the game of each quest whose state is different afterwards.
    change(work) {
        if (_env === "server") {
            work();
            _setMetadata("quests", JSON.stringify(this.progress));
            return;
        }
        const states = () => Object.fromEntries(this.current().map(quest => [quest.getId(), quest.getState()]));
        const before = states();
        work();
        const after = states();
        for (const id of new Set([...Object.keys(before), ...Object.keys(after)])) {
            const newState = after[id] ?? this.getQuest(id).getState();
            if (newState !== before[id])
                _emitEvent("QuestStateUpdated", { id, newState });
        }
    },
};

const MATERIALS = ["box", "brick", "pin", "rope", "trowel", "hammer", "axe"];

// A quest for one goal of a chapter.
class ChapterQuest {
    type = "NormalQuest";

    constructor(chapter, index, goal) {
        this.chapter = chapter;
        this.index = index;
        this.goal = goal;
        this.title = "quest_" + goal.kind;
        this.reward = [[Items.money, Math.max(25 + 25 * chapter, Math.round(goal.worth(chapter) / 10))]];
        this.id = `chapter${chapter}_${index + 1}`;
    }

    getId() {
        return this.id;
    }

    // The player's progress in the chapter, or undefined if the chapter is not open.
    get run() {
        return QuestController.progress.chapters[this.chapter];
    }

    // The count of the goal. The game may still request it after the chapter has closed.
    get reached() {
        return this.run ? this.run.counts[this.index] : this.getState() === "Done" ? this.goal.number : 0;
    }

    getState() {
        if (!this.run)
            return QuestController.stateOfOther(this.chapter);
        return this.run.collected.includes(this.index) ? "Done" : this.reached < this.goal.number ? "InProgress" : "RewardReady";
    }

    count(event) {
        this.run.counts[this.index] = this.goal.add(this.reached, event);
    }

    collect() {
        this.run.collected.push(this.index);
    }

    getProgress() {
        return this.reached / this.goal.number;
    }

    getProgressText() {
        return _localize("quest_progress", [String(this.reached), String(this.goal.number)]);
    }

    getDescriptionText() {
        return this.goal.describe();
    }

    getHint() {
        return this.goal.hint();
    }

    getChildren() {
        return [];
    }

    unlockQuest() {
    }
}

// The quest for a whole chapter. It is complete when the rewards of all goals have been collected.
class SuperQuest {
    type = "SuperQuest";
    title = "quest_chapter";

    constructor(chapter, children) {
        this.chapter = chapter;
        this.children = children;
        this.reward = [
            [Items.gem, 2 + Math.floor(chapter / 10)],
            [Items[MATERIALS[chapter % MATERIALS.length]], 1 + Math.floor(chapter / 8)],
        ];
    }

    getId() {
        return "chapter" + this.chapter;
    }

    getState() {
        if (!QuestController.progress.chapters[this.chapter])
            return QuestController.stateOfOther(this.chapter);
        return this.done() < this.children.length ? "InProgress" : "RewardReady";
    }

    done() {
        return this.children.filter(quest => quest.getState() === "Done").length;
    }

    collect() {
        delete QuestController.progress.chapters[this.chapter];
    }

    getProgress() {
        return this.done() / this.children.length;
    }

    getProgressText() {
        return _localize("quest_progress", [String(this.done()), String(this.children.length)]);
    }

    getDescriptionText() {
        return _localize(this.title, [String(this.chapter)]);
    }

    getHint() {
        return new ChapterHint("quest_hint_chapter", "gift");
    }

    getChildren() {
        return this.children;
    }

    unlockQuest() {
    }
}
