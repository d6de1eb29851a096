using System.Security.Cryptography;
using Pellorin.Core;
using Pellorin.Protocol;
using Pellorin.Scripting;
using Pellorin.Scripting.Syntax;

namespace Pellorin.LocalServer;

/// <summary>What the server plays with: the rules, the script program, texts and cities of the content folder.</summary>
public sealed class GameContent
{
    const string HomeCity = "Pellorin", VisitedCity = "Sahar";

    readonly City _home, _visited;
    readonly LoadData _program = new();

    /// <param name="folder">The game's content folder.</param>
    public GameContent(string folder)
    {
        Rules = GameRules.Read(Path.Combine(folder, "Rules"));
        RulesHash = Hash(ThriftCodec.ToBytes(Rules));
        var config = AppConfig.Load(File.ReadAllBytes(Path.Combine(folder, "Texts", "app-data.xml")));
        ScriptProgram.Pack(ScriptProgram.Read(Path.Combine(folder, "Program")), config.js_script_key, _program);

        Texts = Directory.GetFiles(Path.Combine(folder, "locale"), "*.mo")
            .ToDictionary(path => Path.GetFileNameWithoutExtension(path), ReadTexts);

        var factories = new Table(Path.Combine(folder, "Rules", "factory.txt"));
        _home = new City(Path.Combine(folder, "Cities", HomeCity), factories);
        _visited = new City(Path.Combine(folder, "Cities", VisitedCity), factories);
    }

    public Script Rules { get; }

    public string RulesHash { get; }

    /// <summary>The game's texts by language, such as "fa_IR".</summary>
    public IReadOnlyDictionary<string, LocalizationData> Texts { get; }

    /// <summary>What a new player begins with, without the scripts.</summary>
    public LoadData FoundCity() => _home.Found();

    /// <summary>A city to visit.</summary>
    public LoadData FoundOtherCity() => _visited.Found();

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

    static LocalizationData ReadTexts(string path)
    {
        var texts = File.ReadAllBytes(path);
        return new() { Hash = Hash(texts), Data = texts };
    }

    static string Hash(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));
}
