using System.Security.Cryptography;
using Pellorin.Core;
using Pellorin.Protocol;
using Pellorin.Scripting;
using Pellorin.Scripting.Syntax;

namespace Pellorin.LocalServer;

/// <summary>What the server plays with: rules, a script program, texts and cities.</summary>
/// <param name="programKey">The program goes out enciphered under it.</param>
/// <param name="foundCity">Makes what a new player begins with, without the scripts.</param>
/// <param name="foundOtherCity">Makes a city to visit.</param>
public sealed class GameContent(Script rules, string program, string programKey, Func<LoadData> foundCity, Func<LoadData> foundOtherCity)
{
    const string HomeCity = "Pellorin", VisitedCity = "Sahar";

    readonly LoadData _program = ScriptProgram.Pack(program, programKey);

    /// <param name="folder">The game's content folder.</param>
    public GameContent(string folder) : this(
        GameRules.Read(Path.Combine(folder, "Rules")),
        ScriptProgram.Read(Path.Combine(folder, "Program")),
        AppConfig.Load(File.ReadAllBytes(Path.Combine(folder, "Texts", "app-data.xml"))).js_script_key,
        ReadCity(folder, HomeCity),
        ReadCity(folder, VisitedCity))
    {
        Texts = Directory.GetFiles(Path.Combine(folder, "locale"), "*.mo")
            .ToDictionary(path => Path.GetFileNameWithoutExtension(path), ReadTexts);
        _ = RulesHash; // takes a while, which the first log-in need not wait for
    }

    public Script Rules => rules;

    public string RulesHash => field ??= Hash(ThriftCodec.ToBytes(Rules));

    /// <summary>The game's texts by language, such as "fa_IR".</summary>
    public IReadOnlyDictionary<string, LocalizationData> Texts { get; } =
        new Dictionary<string, LocalizationData> { ["en_US"] = new() { Hash = "" } };

    public LoadData FoundCity() => foundCity();

    public LoadData FoundOtherCity() => foundOtherCity();

    /// <summary>Adds the rules and the program, as far as the client does not have them.</summary>
    public LoadData AddScripts(LoadData player, string? cachedRules = null, string? cachedProgram = null)
    {
        player.ScriptHash = RulesHash;
        player.ScriptAST = cachedRules == RulesHash ? null : Rules;
        player.JsScriptHash = _program.JsScriptHash;
        if (cachedProgram == _program.JsScriptHash)
            (player.JsScript, player.JsScriptIV) = ([], "");
        else
            (player.JsScript, player.JsScriptIV) = (_program.JsScript, _program.JsScriptIV);
        return player;
    }

    /// <summary>Writes the player that the game loads when it plays without a server.</summary>
    public void WriteLoadData(string contentFolder)
    {
        var player = AddScripts(FoundCity());
        player.Id = 1;
        File.WriteAllBytes(Path.Combine(contentFolder, "Texts", "load-data"), ThriftCodec.ToBytes(player));
    }

    static Func<LoadData> ReadCity(string folder, string name) =>
        new City(Path.Combine(folder, "Cities", name), new Table(Path.Combine(folder, "Rules", "factory.txt"))).Found;

    static LocalizationData ReadTexts(string path)
    {
        var texts = File.ReadAllBytes(path);
        return new() { Hash = Hash(texts), Data = texts };
    }

    static string Hash(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));
}
