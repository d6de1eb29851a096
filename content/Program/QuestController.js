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
            this.openChapters(); // some may be new since then
        } else if (_env === "server") {
            this.progress = { chapters: {}, next: Math.min(this.level, Object.keys(Chapters).length) };
            this.change(() => this.openChapters());
        }
    },

    // Once there was one chapter at a time.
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

    // Nobody knows better than the player's game what he has finished: whoever asks gets it, once.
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

    // Also one that is over: whoever hears of its end asks for it.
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

    // What can be collected comes first.
    getAllQuestIdsToShow() {
        const ready = this.getAllQuestIdsWithState("RewardReady");
        return [...ready, ...this.select(quest => !["Done", "RewardReady"].includes(quest.getState()))];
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

    // The player's first tournament is explained before it begins.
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

    // The newest chapter is what the player's level is about.
    current() {
        return this.progress ? [...Object.keys(this.progress.chapters).reverse().flatMap(number => this.chapter(Number(number))), ...Tournament.current()] : [];
    },

    // Its goals, and what there is for all of them. Made once: each event asks all that are open.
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

    // The goals of a chapter may have changed since it was opened.
    openChapters() {
        const { progress } = this;
        for (; progress.next <= this.level && Chapters[progress.next]; progress.next++)
            progress.chapters[progress.next] = { counts: [], collected: [] };
        for (const [number, run] of Object.entries(progress.chapters))
            run.counts = (Chapters[number]?.split(",") ?? []).map((text, index) => new Goal(text).begin(run.counts[index]));
    },

    // Of a quest in a chapter that is not open.
    stateOfOther(chapter) {
        return chapter < this.progress.next ? "Done" : "Locked";
    },

    // Does something to the progress, and tells which quests are in another state now.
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

// One goal of a chapter.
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

    // What the player has done in its chapter; undefined while that is not open.
    get run() {
        return QuestController.progress.chapters[this.chapter];
    }

    // Whoever looks at it may still hold it when its chapter is over.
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

// Over the goals of a chapter: all of them, collected.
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
