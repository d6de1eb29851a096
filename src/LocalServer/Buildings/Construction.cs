namespace Pellorin.LocalServer;

/// <summary>Updates the player's account on the server when the player builds, upgrades, moves or sells a building.</summary>
static class Construction
{
    public static void AddTo(GameServer server)
    {
        server.On("OnCreateStarted", Begin);
        server.On("OnUpgrade", Upgrade);
        server.On("OnCreateFinished", Finish);
        server.On("OnOpen", Open);
        server.On("OnMove", action => (action.Building.X, action.Building.Y) = (action.Number("x"), action.Number("y")));
        server.On("OnUpdateVariation", action => action.Building.Variant = action.Number("variation"));
        server.On("OnDestroy", action => Remove(server, action));
        server.LoggingIn += EndWork;
        server.LoggingIn += ClearLand;
        server.LoggingIn += GiveLastingIds;
    }

    static void Begin(PlayerAction action)
    {
        var thing = new BuildingData
        {
            Id = action.Number("buildingId"),
            Type = (int)Enum.Parse<MapElement.Type>(action["building"]),
            X = action.Number("x"),
            Y = action.Number("y"),
            Variant = action.Number("variation"),
        };
        action.Player.Add(thing);
        if (action.Player.Factories.Find(factory => factory.BaseData == thing) is { } factory)
            factory.AddSlots(Limit("queueLimit"), Limit("storageLimit"), queueId: -1, storageId: -101, step: -1);
        Work(action, thing);

        int Limit(string name) => action.Account.Ask(name, thing).AsInt;
    }

    static void Upgrade(PlayerAction action)
    {
        var price = action.Account.Ask("upgradeRequirements", action.Building).AsMap!.Values;
        if (price.Any(item => item.AsMap!["name"].AsString == "gem"))
            // The server deducts the gems of each event before it calls this method. Add them back, because the rules deduct the price too.
            action.Player.Pearl += action.Number("gems");
        Work(action, action.Building);
    }

    static void Work(PlayerAction action, BuildingData thing)
    {
        // The event below raises the level, but the rules expect the level at which the construction starts.
        var duration = action.Account.Ask("constructionTime", thing, ("level", thing.Level)).AsInt;
        action.Account.Fire(action.Event.Type, thing);
        SetState(thing, duration > 0 ? Building.State.underConstruction : Building.State.opening);
        thing.FinishTime = action.Time + duration;
    }

    /// <summary>Marks the construction of a building as finished.</summary>
    /// <remarks>Does nothing for buildings that the game has placed by itself, because these are already open.</remarks>
    static void Finish(PlayerAction action)
    {
        if (action.Building is { Status: (int)Building.State.underConstruction } thing)
            SetState(thing, Building.State.opening);
    }

    static void Open(PlayerAction action)
    {
        var thing = action.Building;
        action.Account.Fire(action.Event.Type, thing, ("level", thing.Level));
        SetState(thing, Building.State.normal);
    }

    /// <summary>Removes a building that the player has sold, and sends the token of a trophy to the player's inbox.</summary>
    static void Remove(GameServer server, PlayerAction action)
    {
        var thing = action.Building;
        action.Account.Fire(action.Event.Type, thing);
        action.Player.Remove(thing);
        if (server.Content.Assets.GetBuilding((MapElement.Type)thing.Type) is { isTokenDecoration: true, name: var trophy })
            server.Award(action.Account, trophy + "_info", action.Time, trophy);
    }

    /// <summary>Finishes all constructions in the player's city whose time has passed.</summary>
    /// <remarks>The game does not report constructions that finish while it is closed or loading.</remarks>
    static void EndWork(Account account)
    {
        foreach (var thing in account.Player.AllElements)
            if (thing.Status == (int)Building.State.underConstruction && thing.FinishTime <= account.Now)
                SetState(thing, Building.State.opening);
    }

    /// <summary>Removes the areas for sale (extensions) that already belong to the player from the city's data.</summary>
    /// <remarks>The game may have been closed before it could report their removal.</remarks>
    static void ClearLand(Account account) =>
        account.Player.Obstacles.RemoveAll(land => land is { Level: > 0, Status: (int)Building.State.normal });

    /// <summary>Replaces the temporary ids of new buildings and factory slots with permanent ids when the player logs in.</summary>
    /// <remarks>The game assigns negative ids from -1 downwards. At log-in, all events that use them have been applied.</remarks>
    static void GiveLastingIds(Account account)
    {
        var city = account.Player;
        var id = city.AllElements.Select(thing => thing.Id).Append(0).Max();
        foreach (var thing in city.AllElements.Where(thing => thing.Id < 0))
            thing.Id = ++id;

        var slots = city.Factories.SelectMany(factory => factory.ProductLine.Concat(factory.StorageLine)).ToList();
        var slotId = slots.Select(slot => slot.Id).Append(0).Max();
        foreach (var slot in slots.Where(slot => slot.Id < 0))
            slot.Id = ++slotId;
    }

    static void SetState(BuildingData thing, Building.State state) => thing.Status = (int)state;
}
