namespace Pellorin.LocalServer;

/// <summary>Creates the city for a player from a folder of text tables, which describe its buildings, goods, orders and owner.</summary>
sealed class City
{
    // Variants of a building's image. Those with an odd number are mirrored.
    const int Usual = 30, Turned = 31;

    readonly Dictionary<string, string> owner;
    readonly List<Table.Row> things, storage, orders;
    readonly Dictionary<string, Table.Row> factories;

    /// <summary>For each level of an animal, the number of times that its products must have been collected to reach this level.</summary>
    readonly Dictionary<int, int> collects;

    public string Owner => owner["name"];

    /// <param name="folder">The folder that contains the city's tables.</param>
    /// <param name="factories">The table of factories from the game rules, which contains the number of slots in a new factory.</param>
    /// <param name="animalLevels">The table of the levels of animals from the game rules.</param>
    public City(string folder, Table factories, Table animalLevels)
    {
        owner = ReadOwner(folder);
        things = new Table(Path.Combine(folder, "things.txt")).Rows;
        (storage, orders) = (Read(folder, "storage"), Read(folder, "orders"));
        this.factories = factories.Rows.ToDictionary(row => row["kind"]);
        collects = animalLevels.Rows.ToDictionary(row => row.Number("level"), row => row.Number("collects"));
    }

    public static Dictionary<string, string> ReadOwner(string folder) =>
        Read(folder, "owner").ToDictionary(row => row["fact"], row => row["value"]);

    /// <summary>Creates the data of a player who starts the game in this city.</summary>
    public LoadData Found()
    {
        var data = new LoadData
        {
            Name = Owner,
            Level = Fact("level"),
            Xp = Fact("xp"),
            Money = Fact("money"),
            Pearl = Fact("gems"),
            CurrentLeague = Fact("league"),
            LeaguePoints = Fact("leaguePoints"),
            LikesReceivedTotal = Fact("likes"),
            TutorStep = owner["tutorial"] is "-" ? "" : owner["tutorial"],
            Salt = "",
            Group = "",
            InvitationCode = "",
            Supports = [],
            Residents = [],
            Ports = [],
            Obstacles = [],
            Decorations = [],
            Factories = [],
            Storage = storage.ToDictionary(row => Item(row, row["item"]), row => row.Number("count")),
            Orders = [.. orders.Select((row, index) => Order(row, index, index < Fact("places")))],
            SettingsData = new() { SettingsData = [], IsFilled = true },
        };
        var id = 0;
        foreach (var row in things)
            foreach (var x in Range(row, "x"))
                foreach (var z in Range(row, "z"))
                {
                    data.Add(new()
                    {
                        Id = ++id,
                        Type = (int)Kind(row),
                        X = x,
                        Y = z,
                        Level = row.Number("level"),
                        Variant = row["turned"] == "yes" ? Turned : Usual,
                    });
                    if (factories.TryGetValue(row["kind"], out var rules))
                        Fill(data.Factories[^1], rules, row);
                }
        return data;
    }

    /// <summary>Returns the rows of a city's table, or those of the sample city if the city does not have this table.</summary>
    /// <remarks>The cities of simulated players need only the table "things", because visitors do not see anything else.</remarks>
    static List<Table.Row> Read(string folder, string name) =>
        new Table(new[] { folder, Path.Combine(folder, "..", GameContent.SampleCity) }
            .Select(place => Path.Combine(place, name + ".txt")).First(File.Exists)).Rows;

    int Fact(string name) => int.Parse(owner[name]);

    void Fill(FactoryData factory, Table.Row rules, Table.Row row)
    {
        factory.BaseData.InteractCount = collects.GetValueOrDefault(row.Number("level"));
        var id = 100 * factory.BaseData.Id;
        var (queue, storage) = (rules.Number("queueLimit"), rules.Number("storageLimit"));
        factory.AddSlots(queue, storage, id, id + queue, step: 1);
        foreach (var (slot, name) in factory.StorageLine.Zip(Items(row["holds[]"])))
            (slot.Status, slot.Product) = ((int)FactoryProduct.State.storageReady, Item(row, name));
    }

    static OrderData Order(Table.Row row, int index, bool isAtBoard) => new()
    {
        Index = isAtBoard ? index : -1,
        Id = index + 1,
        Money = row.Number("money"),
        Xp = row.Number("xp"),
        Requirements = Items(row["requirements[]"]).Select(entry => entry.Split(' '))
            .ToDictionary(entry => Item(row, entry[1]), entry => int.Parse(entry[0])),
    };

    static string[] Items(string cell) => cell == "-" ? [] : cell.Split(',', StringSplitOptions.TrimEntries);

    static MapElement.Type Kind(Table.Row row) =>
        Enum.TryParse<MapElement.Type>(row["kind"], out var kind) ? kind : throw row.Error($"there is no kind {row["kind"]}");

    static int Item(Table.Row row, string name) =>
        Enum.TryParse<Resource.Type>(name, out var item) ? (int)item : throw row.Error($"there is no item {name}");

    /// <summary>Returns the coordinates in a table cell, such as "64", "64-95" or "69, 71".</summary>
    /// <remarks>With several coordinates, the row describes several buildings of the same type.</remarks>
    static IEnumerable<int> Range(Table.Row row, string column)
    {
        foreach (var part in row[column].Split(','))
            if (part.Split('-') is [var first, var last] && int.TryParse(first, out var from) && int.TryParse(last, out var to))
                for (var place = from; place <= to; place++)
                    yield return place;
            else
                yield return int.TryParse(part, out var place) ? place : throw row.Error($"\"{part}\" is no place");
    }
}
