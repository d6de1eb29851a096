namespace Pellorin.LocalServer;

// An account changes by the rules that its player's game has. What only the game counts, such as people, reads as 0 here.
public partial class Account
{
    const string Storage = "storage.", Settings = "metadata.";

    Interpreter Rules => field ??= new(content.Rules, () => new Words(Read, Write), () => Now);

    /// <summary>The moment up to which the account has followed its player, in seconds: what the rules take for the present.</summary>
    public int Now
    {
        get => data.Now;
        internal set => data.Now = value;
    }

    /// <summary>Does what the rules say of an event; they are not asked whether it may happen.</summary>
    public void Fire(string name, string instance, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.Fire(Question(instance, null, name, arguments), handlers => handlers.Events);

    /// <summary>Likewise, for something that stands in the city.</summary>
    public void Fire(string name, BuildingData thing, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.Fire(Question(NameOf(thing), thing, name, arguments), handlers => handlers.Events);

    /// <summary>An attribute such as "maxXp" of the instance "player".</summary>
    public Variant Ask(string attribute, string instance, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.GetVariable(new("@" + attribute), Question(instance, null, null, arguments));

    /// <summary>Likewise, of something that stands in the city.</summary>
    public Variant Ask(string attribute, BuildingData thing, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.GetVariable(new("@" + attribute), Question(NameOf(thing), thing, null, arguments));

    /// <summary>What a formula such as "order_delay" works out.</summary>
    public Variant Evaluate(string formula, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.EvaluateFormula(formula, Question("player", null, null, arguments));

    /// <summary>All that a table such as "material" lists.</summary>
    public IEnumerable<string> KindsOf(string table) => Rules.GetAllInstancesOfModel(table);

    /// <summary>Money, gems or goods.</summary>
    public void Give(Resource.Type item, int count)
    {
        var word = item switch { Resource.Type.money => "money", Resource.Type.gem => "pearl", _ => Storage + item };
        Write(word, new(Read(word) + count));
    }

    static string NameOf(BuildingData thing) => ((MapElement.Type)thing.Type).ToString();

    static Scripting.ExecutionContext Question(string instance, BuildingData? thing, string? name,
        ReadOnlySpan<(string Name, Variant Value)> arguments)
    {
        var target = thing == null ? null : new Words(
            word => word switch
            {
                "level" => thing.Level,
                "status" => thing.Status,
                "interactCount" => thing.InteractCount,
                _ => 0,
            },
            (word, value) => thing.Level = word == "level" ? value.AsInt : thing.Level);
        var question = new Scripting.ExecutionContext(instance, target, name);
        foreach (var (argument, value) in arguments)
            question.Arguments[argument] = value;
        return question;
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
        _ => 0,
    };

    /// <summary>No amount falls below 0: what was missing the player has bought, which no event tells.</summary>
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
                break;
        }
    }

    static int ItemIn(string word) => (int)Enum.Parse<Resource.Type>(word[Storage.Length..]);

    /// <summary>What the rules read and write by name.</summary>
    sealed class Words(Func<string, int> read, Action<string, Variant> write) : IContext
    {
        public Variant getVariable(string name) => new(read(name));

        public void setVariable(string name, Variant value) => write(name, value);
    }
}
