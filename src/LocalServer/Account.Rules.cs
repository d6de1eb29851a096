namespace Pellorin.LocalServer;

// Changes an account by the same rules as the player's game. Values that only the game calculates, such as the population, are 0 here.
public partial class Account
{
    const string Storage = "storage.", Settings = "metadata.";

    Interpreter Rules => field ??= new(content.Rules, () => new NamedValues(Read, Write), () => Now);

    /// <summary>The current time for the game rules when they read or change this account, in seconds since 1970.</summary>
    /// <remarks>It is the time of the event that is being applied, or of the latest event, purchase or log-in.</remarks>
    public int Now
    {
        get => data.Now;
        internal set => data.Now = value;
    }

    /// <summary>Applies an event, such as "OnPaid" of the instance "store", to the account as the game rules define it.</summary>
    /// <remarks>Does not check whether the rules allow the event.</remarks>
    public void Fire(string name, string instance, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.Fire(Question(instance, null, name, arguments), handlers => handlers.Events);

    /// <summary>
    /// Applies an event of a building or other map element, such as "OnOpen", to the account as the game rules define it.
    /// </summary>
    /// <remarks>Does not check whether the rules allow the event.</remarks>
    public void Fire(string name, BuildingData thing, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.Fire(Question(NameOf(thing), thing, name, arguments), handlers => handlers.Events);

    /// <summary>
    /// Returns the value that an attribute in the game rules has for this account, such as "maxXp" of the instance "player".
    /// </summary>
    public Variant Ask(string attribute, string instance, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.GetVariable(new("@" + attribute), Question(instance, null, null, arguments));

    /// <summary>
    /// Returns the value that an attribute of a building or other map element, such as "capacity", has in the game rules for this account.
    /// </summary>
    public Variant Ask(string attribute, BuildingData thing, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.GetVariable(new("@" + attribute), Question(NameOf(thing), thing, null, arguments));

    /// <summary>Returns the result of a formula from the game rules, such as "order_delay", for this account.</summary>
    public Variant Evaluate(string formula, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.EvaluateFormula(formula, Question("player", null, null, arguments));

    /// <summary>Returns the names of all items in a table of the game rules, such as "material".</summary>
    public IEnumerable<string> GetNamesInTable(string table) => Rules.GetAllInstancesOfModel(table);

    /// <summary>Adds money, gems or goods to the account, or removes them if the count is negative.</summary>
    /// <remarks>No amount falls below 0.</remarks>
    public void Give(Resource.Type item, int count)
    {
        var word = item switch { Resource.Type.money => "money", Resource.Type.gem => "pearl", _ => Storage + item };
        Write(word, new(Read(word) + count));
    }

    static string NameOf(BuildingData thing) => ((MapElement.Type)thing.Type).ToString();

    static Scripting.ExecutionContext Question(string instance, BuildingData? thing, string? name,
        ReadOnlySpan<(string Name, Variant Value)> arguments)
    {
        var target = thing == null ? null : new NamedValues(
            word => word switch
            {
                "level" => thing.Level,
                "status" => thing.Status,
                "interactCount" => thing.InteractCount,
                _ => ReportUnknown("@" + word),
            },
            (word, value) => thing.Level = word == "level" ? value.AsInt : thing.Level);
        return new(instance, target, name, arguments);
    }

    int Read(string word) => word switch
    {
        "money" => Player.Money,
        "pearl" => Player.Pearl,
        "xp" => Player.Xp,
        "level" => Player.Level,
        "dailyRewardIteration" => Player.DailyRewardIteration,
        _ when word.StartsWith(Storage) => Player.Storage.GetValueOrDefault(ItemIn(word)),
        _ when word.StartsWith(Settings) => Player.Setting(word[Settings.Length..]),
        _ when IsOnlyInGame(word) => 0,
        _ => ReportUnknown("_player." + word),
    };

    /// <summary>Logs that the game rules read a value that the server does not know, and returns 0 in its place.</summary>
    static int ReportUnknown(string name)
    {
        Log.Error($"The rules read {name}, but the server does not know this value.");
        return 0;
    }

    /// <summary>Sets a value of the account by its name in the game rules, such as "money" or "storage.carrot".</summary>
    /// <remarks>
    /// No amount falls below 0. A player who lacked something has bought the rest for gems in the game. The events report only the gems.
    /// </remarks>
    void Write(string word, Variant value)
    {
        int Amount() => Math.Max(0, value.AsInt);

        switch (word)
        {
            case "money":
                Achievements.CountIncome(Player, -value.AsInt);
                Player.Money = Amount();
                break;
            case "pearl":
                Player.Pearl = Amount();
                break;
            case "xp":
                Player.Xp = Amount();
                break;
            case "level":
                Player.Level = Amount();
                break;
            default:
                if (word.StartsWith(Storage))
                    Player.Storage[ItemIn(word)] = Amount();
                else if (word.StartsWith(Settings))
                    Player.SettingsData.SettingsData[word[Settings.Length..]] = value.AsString;
                else if (!IsOnlyInGame(word))
                    Log.Error($"The rules change _player.{word}, but the server does not save this value.");
                break;
        }
    }

    /// <summary>Whether only the game uses the value with the given name, or calculates it again after each log-in.</summary>
    static bool IsOnlyInGame(string word) =>
        word is "population" or "storageMaxCapacity" or "resourceUpdateReason" || word.StartsWith("buildingCount.");

    static int ItemIn(string word) => (int)Enum.Parse<Resource.Type>(word[Storage.Length..]);

    /// <summary>Lets the game rules read and change the values of an account or a map element by name.</summary>
    sealed class NamedValues(Func<string, int> read, Action<string, Variant> write) : IContext
    {
        public Variant getVariable(string name) => new(read(name));

        public void setVariable(string name, Variant value) => write(name, value);
    }
}
