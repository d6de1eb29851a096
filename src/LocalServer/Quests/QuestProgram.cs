/*
 * Runs one JavaScript interpreter per account and feeds it the account's applied events. AddTo
 * hooks into the server's events and starts an interpreter when an account first needs one. The
 * constructor gives the script functions that read and change the account, then loads the script
 * and calls init(). After that, Hear passes each event on as a script call.
 */
using System.Text.Json;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Counts a player's progress in the quests, with the same JavaScript program as the player's game.</summary>
/// <remarks>
/// So each quest is written only once, and its progress is safe on the server. The program saves its whole state in one setting of the
/// player.
/// </remarks>
sealed class QuestProgram
{
    public const string Setting = "quests";

    const string QuestsLink = "sobrel://open?screen=quest&buttonType=more&deleteMessage=true";

    /// <summary>
    /// Level is a getter, so each read asks the server for the current value instead of keeping the
    /// one from start-up. An unknown building id gives level 0.
    /// </summary>
    const string Prelude = """
        const _env = "server";
        const _emitEvent = () => {};
        const _player = {
            get level() { return ___level(); },
            buildingCount: { Count: type => ___count(type) },
            AddResource: item => ___give(item.type, item.value),
        };
        const _game = { getBuilding: id => ({ level: ___levelOf(id) }) };

        """;

    readonly JsInterpreter js = new();

    QuestProgram(GameServer server, Account account)
    {
        // The script's reads and writes go to this same dictionary for as long as the program
        // runs, so it must not be replaced in the player's data.
        var settings = account.Player.SettingsData.SettingsData;
        js.DefineFunction("_timestamp", () => account.Now);
        js.DefineFunction("_getMetadata", (string key) => settings.GetValueOrDefault(key, ""));
        js.DefineFunction("_setMetadata", (string key, string value) => { settings[key] = value; });
        js.DefineFunction("___level", () => account.Player.Level);
        js.DefineFunction("___count", (int type) => account.Player.AllElements.Count(thing => thing.Type == type));
        js.DefineFunction("___levelOf", (int id) => account.Player.AllElements.FirstOrDefault(thing => thing.Id == id)?.Level ?? 0);
        js.DefineFunction("___give", (int type, int amount) => account.Give((Resource.Type)type, amount));
        js.DefineFunction("_write", (string key) =>
            server.Write(account.Id, MESSAGE_ANNOUNCEMENT, 0, key, account.Now, QuestsLink, icon: "cup"));
        js.Evaluate(Prelude + server.Content.Program);
        js.Evaluate("init()");
    }

    public static void AddTo(GameServer server)
    {
        Dictionary<Account, QuestProgram> running = [];
        server.EventApplied += action => ProgramOf(action.Account).Hear(action.Event);
        server.LoggingIn += account =>
        {
            // Without saved quests, init() has to run at log-in. Otherwise the program starts with
            // the first applied event.
            if (!account.Player.SettingsData.SettingsData.ContainsKey(Setting))
                ProgramOf(account);
        };

        QuestProgram ProgramOf(Account account) =>
            running.TryGetValue(account, out var program) ? program : running[account] = new(server, account);
    }

    /// <summary>
    /// A level-up passes the player's level at this moment, not the event's parameters. Other
    /// events become JSON, which JavaScript reads as an object literal with the same property
    /// names.
    /// </summary>
    void Hear(NetworkEvent added) => js.Evaluate(added.Type == "OnLevelUp"
        ? "Player.levelUp(_player.level)"
        : $"Player.networkEventAdded({JsonSerializer.Serialize(new { added.Type, added.Timestamp, added.Parameters, added.SequenceNumber })})");
}
