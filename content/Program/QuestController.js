// All quests. The server runs this program, too, and follows the same events, so both know the same. Only the server keeps what
// must outlive a session, as the player's setting "quests"; where that is missing, as in another's city, there are no quests.
//
// progress: { chapter, isOpen, counts, collected, tournament: { week, end, count, isExpired, isCollected } }
const QuestController = {
    progress: null,
    level: 0,

    init() {
        const kept = _getMetadata("quests");
        this.level = _player.level;
        if (kept)
            this.progress = JSON.parse(kept);
        else if (_env === "server") {
            this.progress = { chapter: Math.min(this.level, Object.keys(Chapters).length), isOpen: false, counts: [], collected: [] };
            this.change(() => this.openChapter());
        }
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
            this.change(() => this.openChapter());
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
            if (quest.type === "SuperQuest")
                this.closeChapter();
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

    getAllQuestIdsToShow() {
        return this.select(quest => quest.getState() !== "Done");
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

    current() {
        return this.progress ? [...this.progress.isOpen ? this.chapter(this.progress.chapter) : [], ...Tournament.current()] : [];
    },

    // Its goals, and what there is for all of them.
    chapter(number) {
        const goals = (Chapters[number]?.split(",") ?? []).map((text, index) => new ChapterQuest(number, index, new Goal(text)));
        return goals.length ? [...goals, new SuperQuest(number, goals)] : [];
    },

    select(condition) {
        return this.current().filter(condition).map(quest => quest.getId());
    },

    openChapter() {
        const progress = this.progress;
        if (progress.isOpen || progress.chapter > this.level || !Chapters[progress.chapter])
            return;
        progress.isOpen = true;
        progress.collected = [];
        progress.counts = Chapters[progress.chapter].split(",").map(text => new Goal(text).begin());
    },

    closeChapter() {
        this.progress.isOpen = false;
        this.progress.chapter++;
        this.openChapter();
    },

    // Does something to the progress, and tells which quests are in another state now.
    change(work) {
        const states = () => Object.fromEntries(this.current().map(quest => [quest.getId(), quest.getState()]));
        const before = states();
        work();
        if (_env === "server")
            _setMetadata("quests", JSON.stringify(this.progress));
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
        this.reward = [[Items.money, 25 + 25 * chapter]];
        this.id = `chapter${chapter}_${index + 1}`;
    }

    getId() {
        return this.id;
    }

    getState() {
        const { chapter, isOpen, counts, collected } = QuestController.progress;
        if (this.chapter !== chapter || !isOpen)
            return this.chapter < chapter ? "Done" : "Locked";
        return collected.includes(this.index) ? "Done" : counts[this.index] < this.goal.number ? "InProgress" : "RewardReady";
    }

    count(event) {
        const { counts } = QuestController.progress;
        counts[this.index] = this.goal.add(counts[this.index], event);
    }

    collect() {
        QuestController.progress.collected.push(this.index);
    }

    getProgress() {
        return QuestController.progress.counts[this.index] / this.goal.number;
    }

    getProgressText() {
        return _localize("quest_progress", [String(QuestController.progress.counts[this.index]), String(this.goal.number)]);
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
        const { chapter, isOpen } = QuestController.progress;
        if (this.chapter !== chapter || !isOpen)
            return this.chapter < chapter ? "Done" : "Locked";
        return this.done() < this.children.length ? "InProgress" : "RewardReady";
    }

    done() {
        return this.children.filter(quest => quest.getState() === "Done").length;
    }

    collect() {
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
