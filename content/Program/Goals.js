// The types of quest goals. The text of a goal has the key "quest_" followed by the type. Its arguments are the number and the item.
//   event   the game event that counts, if its parameter named by "of" is the item of the goal
//   pieces  how much one event counts, if this is not 1
//   at      the building that the goal leads to, or an image if there is none
//   lead    if "at" is an image, shows the player where to reach the goal
//   worth   about how many coins one piece costs or brings at the level of the chapter; by default, the value of the item
const Goals = {
    build: { event: "OnCreateStarted", of: "building", at: thing => Buildings[thing] },
    upgrade: {
        event: "OnUpgrade", at: () => "upgrade", counts: event => !isWoken(event.Parameters.buildingId), worth: level => 150 * level,
        lead: () => showBuilding(findBuilding(HOMES, home => home.state === NORMAL && !home.isMaxedLevel)),
    },
    clear: {
        event: "OnOpen", at: () => "axe", counts: event => LAND.includes(event.Parameters.building),
        lead: () => showBuilding(findBuilding(LAND, land => land.state === NORMAL && !land.locked)),
    },
    collect: { event: "OnCollect", of: "product", pieces: event => Yields[event.Parameters.product], at: thing => makerOf(thing) },
    make: { event: "OnCreateProductStarted", of: "product", at: thing => makerOf(thing) },
    serve: { event: "OnCompleteOrder", at: () => Buildings.order, worth: level => 25 * level },
    load: { event: "OnLoadCargo", at: () => Buildings.caravansary, worth: level => 12 * level },
    sell: { event: "OnSystemSell", pieces: event => event.Parameters.amount, at: () => Buildings.storage },
    buy: { event: "OnSystemBuy", pieces: event => event.Parameters.count, at: () => Buildings.tradeCenter },
    decorate: {
        event: "OnCreateStarted", at: () => "Icon_Decoration_03", counts: event => isDecoration(event.Parameters.building),
        lead: () => _game.getBuildingType(Buildings.legoRed0).showInMenu(),
    },
};

const HOMES = ["smallHut", "smallHouse", "house", "smallPalace", "palace"];
const LAND = ["extension", "basicExtension", "mediumExtension", "advancedExtension", "impossibleExtension"];

// The "state" of a finished building, and the "workingState" of a factory that is producing something.
const NORMAL = 0, BUSY = 2;

// Returns the first building that is of one of the given types and fulfills the condition.
const findBuilding = (types, condition) => types.flatMap(type => _game.getBuildingsOfType(Buildings[type])).find(condition);

// Moves the camera to a building, if there is one, and lets it glow for a moment. Land for sale does not glow.
const showBuilding = building => {
    if (building) {
        _tutorial.moveCameraToBuilding(building.id);
        _tutorial.showHint("building" + building.id, 5);
    }
};

// Whether an upgrade has only unlocked the building or bought the land with this id, which does not count for quests.
const isWoken = id => !(_game.getBuilding(Number(id))?.level > 1);

// The floor blocks have numbers of their own, but the build menu lists them among the decorations, too.
const isDecoration = building => Buildings[building] > 2000 || Buildings[building] > 500 && Buildings[building] < 600;

// Cached, because the game answers only once a frame in the worst case, and each visible quest asks several times.
const makers = {};
const makerOf = product => makers[product] ??= _game.getProductType(Items[product]).factory;

class Goal {
    // The text has the form "collect 6 foxDNA".
    constructor(text) {
        const words = text.trim().split(" ");
        this.kind = words[0];
        this.number = Number(words.find(word => word > 0) ?? 1);
        this.thing = words.slice(1).find(word => !(word > 0));
        this.rule = Goals[this.kind];
    }

    // Returns the count at the start of a goal. Existing buildings count, because the player may be allowed to build only one of them.
    begin(count = 0) {
        return Math.min(this.number, this.kind === "build" ? Math.max(count, _player.buildingCount.Count(Buildings[this.thing])) : count);
    }

    // Returns the new count after an event.
    add(count, event) {
        const { rule, thing } = this;
        if (event.Type !== rule.event || rule.of && event.Parameters[rule.of] !== thing || rule.counts && !rule.counts(event))
            return count;
        const more = this.kind === "build" ? this.begin() - count : Number(rule.pieces?.(event) ?? 1);
        return Math.min(this.number, count + Math.max(more, 0));
    }

    worth(level) {
        return this.number * (this.rule.worth?.(level) ?? Prices[this.thing] ?? 0);
    }

    describe() {
        const number = this.kind === "build" ? [] : [String(this.number)];
        const text = this.kind === "build" && Items[this.thing + "DNA"] ? "quest_build_home" : "quest_" + this.kind;
        return _localize(text, this.thing ? [...number, _localize(this.thing, [])] : number);
    }

    hint() {
        const place = this.rule.at(this.thing);
        if (typeof place !== "number")
            return new AlertQuestHint("quest_hint_" + this.kind, place, this.rule.lead);
        return this.rule.of === "product" ? new ProductQuestHint(this.thing, place) : new BuildingQuestHint(place);
    }
}

class BuildingQuestHint {
    constructor(buildingType) {
        this.hintType = 0;
        this.buildingType = buildingType;
        this.hintText = "";
        this.hintTextNotReadyYet = "";
        this.hintTextBuildFromMenu = "quest_hint_build";
    }

    // Shows the building, or shows in the menu where to build it.
    clicked() {
        const houses = _game.getBuildingsOfType(this.buildingType);
        const house = houses.find(house => house.state === NORMAL && house.workingState !== BUSY) ?? houses[0];
        _tutorial.closeAllPopupsAndScreens();
        if (house) {
            showBuilding(house);
            return;
        }
        const kind = _game.getBuildingType(this.buildingType);
        kind.showInMenu();
        _tutorial.showOnScreenAlert(this.hintTextBuildFromMenu, false);
        _tutorial.showHint("task_build_" + kind.name, 5);
    }
}

class AlertQuestHint {
    constructor(hintText, hintIcon, lead) {
        this.hintText = hintText;
        this.hintIcon = hintIcon;
        this.lead = lead;
    }

    clicked() {
        _tutorial.closeAllPopupsAndScreens();
        this.lead?.();
        _tutorial.showOnScreenAlert(this.hintText, false);
    }
}

// Shows the product, because a building such as the field makes many. The hint still leads to the building.
class ProductQuestHint extends AlertQuestHint {
    constructor(product, maker) {
        super("", product);
        this.maker = maker;
    }

    clicked() {
        new BuildingQuestHint(this.maker).clicked();
    }
}

// The hint of a whole chapter. It closes no screens, because the goals are listed beside it.
class ChapterHint extends AlertQuestHint {
    clicked() {
        _tutorial.showOnScreenAlert(this.hintText, false);
    }
}
