using System.Security.Cryptography;
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

/// <summary>What the server plays with: rules, a script program, texts and cities.</summary>
/// <param name="programKey">The program goes out enciphered under it.</param>
/// <param name="foundCity">Makes what a new player begins with, without the scripts.</param>
/// <param name="foundOtherCity">Makes the city of that name, to be visited.</param>
public sealed class GameContent(Script rules, string program, string programKey, Func<LoadData> foundCity, Func<string, LoadData> foundOtherCity)
{
    /// <summary>Where new players begin, and a grown city for pictures and tests.</summary>
    public const string NewCity = "Island", SampleCity = "Pellorin";

    readonly string folder = "";

    /// <param name="folder">The game's content folder.</param>
    /// <param name="homeCity">Whoever signs up begins in a copy of it.</param>
    public GameContent(string folder, string homeCity = NewCity) : this(
        GameRules.Read(Path.Combine(folder, "Rules")),
        ReadProgram(folder),
        AppConfig.Load(File.ReadAllBytes(Path.Combine(folder, "Texts", "app-data.xml"))).js_script_key,
        ReadCity(folder, homeCity),
        name => ReadCity(folder, name)())
    {
        this.folder = folder;
        People = new(Path.Combine(folder, "People"));
        var owner = City.ReadOwner(Path.Combine(folder, "Cities", homeCity));
        (FirstTribe, FirstRole) = (owner["tribe"], People.RoleOf(owner["role"]));
        Texts = Directory.GetFiles(Path.Combine(folder, "locale"), "*.mo")
            .ToDictionary(path => Path.GetFileNameWithoutExtension(path), ReadTexts);
    }

    public Script Rules => rules;

    /// <summary>What the players' games run, too.</summary>
    public string Program { get; init; } = program;

    LoadData PackedProgram => field ??= ScriptProgram.Pack(Program, programKey);

    public string RulesHash { get => field ??= Hash(ThriftCodec.ToBytes(Rules)); private set; }

    /// <summary>The game's texts by language, such as "fa_IR".</summary>
    public IReadOnlyDictionary<string, LocalizationData> Texts { get; } =
        new Dictionary<string, LocalizationData> { ["en_US"] = new() { Hash = "" } };

    /// <summary>How the game presents each kind of thing, which also tells what is an animal.</summary>
    public AssetsData Assets => field ??= folder == "" ? new() : AssetsData.Load(File.ReadAllBytes(Path.Combine(folder, "Texts", "assets-data.xml")));

    public People People { get; init; } = new();

    /// <summary>Whoever signs up begins in it; "" for none.</summary>
    public string FirstTribe { get; } = "";

    public Tribe.TribeRole FirstRole { get; }

    /// <summary>The script program, after what it knows of the rules' tables.</summary>
    public static string ReadProgram(string folder) =>
        Numbers<Resource.Type>("Items") + Numbers<MapElement.Type>("Buildings")
        + Packs.ToScript(new(Path.Combine(folder, "Rules", "packs.txt")), new(Path.Combine(folder, "Rules", "singles.txt")))
        + Prices(Path.Combine(folder, "Rules")) + Yields(Path.Combine(folder, "Rules")) + ScriptProgram.Read(Path.Combine(folder, "Program"));

    public LoadData FoundCity() => foundCity();

    public LoadData FoundOtherCity(string name) => foundOtherCity(name);

    /// <summary>Tells the players, through the rules, where the server listens. Before the first log-in: they keep the rules.</summary>
    /// <param name="services">Where to ask for earlier messages.</param>
    /// <param name="brokerPort">Where messages pass.</param>
    /// <param name="brokerUser">Whose name opens it.</param>
    public void SetAddresses(string services, int brokerPort, string brokerUser)
    {
        SetAnswer("get_service_hostname", services);
        SetAnswer("get_proper_broker_hostname", brokerUser + "@127.0.0.1");
        SetAnswer("get_proper_broker_port", brokerPort);
        RulesHash = Hash(ThriftCodec.ToBytes(Rules)); // takes a while, which the first log-in need not wait for
    }

    /// <summary>Adds the rules and the program, as far as the client does not have them.</summary>
    public LoadData AddScripts(LoadData player, string? cachedRules = null, string? cachedProgram = null)
    {
        player.ScriptHash = RulesHash;
        player.ScriptAST = cachedRules == RulesHash ? null : Rules;
        player.JsScriptHash = PackedProgram.JsScriptHash;
        if (cachedProgram == PackedProgram.JsScriptHash)
            (player.JsScript, player.JsScriptIV) = ([], "");
        else
            (player.JsScript, player.JsScriptIV) = (PackedProgram.JsScript, PackedProgram.JsScriptIV);
        return player;
    }

    /// <summary>Writes the player that the game loads when it plays without a server.</summary>
    public void WriteLoadData(string contentFolder)
    {
        var player = AddScripts(FoundCity());
        player.Id = 1;
        PrivateFile.Write(Path.Combine(contentFolder, "Texts", "load-data"), ThriftCodec.ToBytes(player));
    }

    /// <summary>The program calls things by their names; the game wants numbers.</summary>
    static string Numbers<T>(string name) where T : struct, Enum =>
        $"const {name} = {{ {string.Join(", ", Enum.GetValues<T>().Select(kind => $"{kind}: {Convert.ToInt32(kind)}"))} }};\n";

    /// <summary>What goods are worth and buildings cost, in coins.</summary>
    static string Prices(string folder)
    {
        IEnumerable<(string, string)> Read(string table, string column) => new Table(Path.Combine(folder, table + ".txt")).Rows
            .Select(row => (row["kind"], row[column].Split(" money")[0])).Where(price => price.Item2 != "-");

        return $"const Prices = {{ {string.Join(", ", Read("product", "price").Concat(Read("factory", "constructionRequirements[]"))
            .Concat(Read("residency", "constructionRequirements[]")).Select(price => $"{price.Item1}: {price.Item2}"))} }};\n";
    }

    /// <summary>How many of a thing the player gets each time he collects it, where that is not one.</summary>
    static string Yields(string folder) => $"const Yields = {{ {string.Join(", ", new Table(Path.Combine(folder, "factory.txt")).Rows
        .Where(row => row["collectItemCount"] != "1")
        .SelectMany(row => row["availableProducts[]"].Split(", ").Select(product => $"{product}: {row["collectItemCount"]}")))} }};\n";

    void SetAnswer(string formula, Expression answer)
    {
        Rules.Formulas.RemoveAll(old => old.Name == formula);
        Rules.Formula(formula, Return(answer));
    }

    static Func<LoadData> ReadCity(string folder, string name) =>
        new City(Path.Combine(folder, "Cities", name), new Table(Path.Combine(folder, "Rules", "factory.txt"))).Found;

    static LocalizationData ReadTexts(string path)
    {
        var texts = File.ReadAllBytes(path);
        return new() { Hash = Hash(texts), Data = texts };
    }

    internal static string Hash(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));
}
