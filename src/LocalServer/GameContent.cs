using System.Security.Cryptography;
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

/// <summary>The content with which the server runs the game: the rules, the JavaScript program, the texts and the cities.</summary>
/// <param name="programKey">The key with which the JavaScript program is encrypted for the clients.</param>
/// <param name="foundCity">Creates the data of a new player, without the rules and the program.</param>
/// <param name="foundOtherCity">Creates the city with the given name, for example for visits.</param>
public sealed class GameContent(Script rules, string program, string programKey, Func<LoadData> foundCity,
    Func<string, LoadData> foundOtherCity)
{
    /// <summary>The name of the city in which new players start.</summary>
    public const string NewCity = "Island";

    /// <summary>The name of a large city for screenshots and tests.</summary>
    /// <remarks>The cities of simulated players also use its tables, except "things.txt".</remarks>
    public const string SampleCity = "Pellorin";

    readonly string folder = "";

    /// <param name="folder">The game's content folder.</param>
    /// <param name="homeCity">The name of the city that each new player gets a copy of.</param>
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

    /// <summary>
    /// The source code of the JavaScript program that defines for example the quests. It runs on the server and in the players' games.
    /// </summary>
    public string Program { get; init; } = program;

    LoadData PackedProgram => field ??= ScriptProgram.Pack(Program, programKey);

    public string RulesHash { get => field ??= Hash(ThriftCodec.ToBytes(Rules)); private set; }

    /// <summary>The game's translated texts by language, such as "fa_IR".</summary>
    public IReadOnlyDictionary<string, LocalizationData> Texts { get; } =
        new Dictionary<string, LocalizationData> { ["en_US"] = new() { Hash = "" } };

    /// <summary>The description of all building types, for example with their images and whether they are animals.</summary>
    public AssetsData Assets =>
        field ??= folder == "" ? new() : AssetsData.Load(File.ReadAllBytes(Path.Combine(folder, "Texts", "assets-data.xml")));

    public People People { get; init; } = new();

    /// <summary>The name of the tribe that new players join automatically. If it is empty or "-", they join none.</summary>
    public string FirstTribe { get; } = "";

    public Tribe.TribeRole FirstRole { get; }

    /// <summary>Returns the source code of the JavaScript program from the content folder.</summary>
    /// <remarks>It starts with constants from the tables of the game rules, such as prices.</remarks>
    public static string ReadProgram(string folder) =>
        Numbers<Resource.Type>("Items") + Numbers<MapElement.Type>("Buildings")
        + Packs.ToScript(new(Path.Combine(folder, "Rules", "packs.txt")), new(Path.Combine(folder, "Rules", "singles.txt")))
        + Prices(Path.Combine(folder, "Rules")) + Yields(Path.Combine(folder, "Rules"))
        + ScriptProgram.Read(Path.Combine(folder, "Program"));

    public LoadData CreateCity() => foundCity();

    public LoadData CreateOtherCity(string name) => foundOtherCity(name);

    /// <summary>Writes the server's addresses into the game rules, where the clients find them.</summary>
    /// <remarks>Call this before the first log-in, because clients receive the rules at that time.</remarks>
    /// <param name="services">The address for requests such as earlier chat messages.</param>
    /// <param name="brokerPort">The port of the message broker.</param>
    /// <param name="brokerUser">The user name with which clients connect to the message broker.</param>
    public void SetAddresses(string services, int brokerPort, string brokerUser)
    {
        SetAnswer("get_service_hostname", services);
        SetAnswer("get_proper_broker_hostname", brokerUser + "@127.0.0.1");
        SetAnswer("get_proper_broker_port", brokerPort);
        // Calculate the hash now, because it takes a while and the first log-in would have to wait.
        RulesHash = Hash(ThriftCodec.ToBytes(Rules));
    }

    /// <summary>Adds the game rules and the JavaScript program to a player's data, unless the client has current copies of them.</summary>
    /// <param name="cachedRules">The hash of the rules that the client has cached, or null.</param>
    /// <param name="cachedProgram">The hash of the JavaScript program that the client has cached, or null.</param>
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

    /// <summary>Writes the file with the player's data that the game loads when it runs without a server.</summary>
    public void WriteLoadData(string contentFolder)
    {
        var player = AddScripts(CreateCity());
        player.Id = 1;
        PrivateFile.Write(Path.Combine(contentFolder, "Texts", "load-data"), ThriftCodec.ToBytes(player));
    }

    /// <summary>
    /// Returns a line of JavaScript that defines a constant with the names and numbers of an enum, such as the item types.
    /// </summary>
    /// <remarks>The JavaScript program uses the names, but the game expects numbers.</remarks>
    static string Numbers<T>(string name) where T : struct, Enum =>
        $"const {name} = {{ {string.Join(", ", Enum.GetValues<T>().Select(kind => $"{kind}: {Convert.ToInt32(kind)}"))} }};\n";

    /// <summary>Returns a JavaScript constant with the values of goods and the construction costs of buildings, in coins.</summary>
    static string Prices(string folder)
    {
        IEnumerable<(string, string)> Read(string table, string column) => new Table(Path.Combine(folder, table + ".txt")).Rows
            .Select(row => (row["kind"], row[column].Split(" money")[0])).Where(price => price.Item2 != "-");

        return $"const Prices = {{ {string.Join(", ", Read("product", "price").Concat(Read("factory", "constructionRequirements[]"))
            .Concat(Read("residency", "constructionRequirements[]")).Select(price => $"{price.Item1}: {price.Item2}"))} }};\n";
    }

    /// <summary>
    /// Returns a JavaScript constant with the number of items that the player collects at once, for products where it is more than one.
    /// </summary>
    static string Yields(string folder) => $"const Yields = {{ {string.Join(", ", new Table(Path.Combine(folder, "factory.txt")).Rows
        .Where(row => row["collectItemCount"] != "1")
        .SelectMany(row => row["availableProducts[]"].Split(", ").Select(product => $"{product}: {row["collectItemCount"]}")))} }};\n";

    void SetAnswer(string formula, Expression answer)
    {
        Rules.Formulas.RemoveAll(old => old.Name == formula);
        Rules.Formula(formula, Return(answer));
    }

    static Func<LoadData> ReadCity(string folder, string name) =>
        new City(Path.Combine(folder, "Cities", name), new Table(Path.Combine(folder, "Rules", "factory.txt")),
            new Table(Path.Combine(folder, "Rules", "animalLevels.txt"))).Found;

    static LocalizationData ReadTexts(string path)
    {
        var texts = File.ReadAllBytes(path);
        return new() { Hash = Hash(texts), Data = texts };
    }

    internal static string Hash(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));
}
