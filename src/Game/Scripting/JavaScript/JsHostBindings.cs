/*
 * Install gives an interpreter the globals that the script uses and then evaluates Prelude, whose
 * _game object forwards to the functions prefixed with three underscores. Values passed to Define
 * are converted once, during Install, whereas the functions fetch the player's data at each call.
 * What DefineGameFunction adds runs on the game thread, and what DefineFunction adds stays on the
 * script's thread. A Player and an AppController must exist before Install is called.
 */
namespace Pellorin.Scripting;

/// <summary>Defines the global variables and functions through which the server's JavaScript program accesses the game.</summary>
/// <remarks>The program relies on their names.</remarks>
static class JsHostBindings
{
    const string Prelude = """
        var _game = {
            getProductType: x => ___getProductType(x),
            getBuildingType: x => ___getBuildingType(x),
            getBuildingIds: () => ___getBuildingIds(),
            getBuildingsOfType: x => ___getBuildingsOfType(x),
            getBuilding: id => ___getBuilding(id),
        };
        """;

    /// <summary>
    /// Looked up at each use, so a script function that needs the player fails with this error
    /// while there is none.
    /// </summary>
    static Player Player => Player.instance ?? throw new InvalidOperationException("There is no player.");

    static ProfileKeyValueManager Metadata => Player.metadata;

    public static void Install(JsInterpreter js)
    {
        var texts = Localization.instance!;
        js.Define("_player", Player);
        js.DefineFunction("_log", JsScriptEngine.ScriptLog);
        js.DefineFunction("_timestamp", () => TimeManagerCore.UtcNowTimestamp);
        js.DefineGameFunction("_getMetadata", (string key) => Metadata.getVariable(key).AsString);
        js.DefineGameFunction("_setMetadata", (string key, string value) => Metadata.setVariable(key, new Variant(value)));
        js.DefineGameFunction("_setMetadataAndSend", (string key, string value) =>
        {
            // Both steps share one errand on the game thread, so no frame passes between them.
            Metadata.setVariable(key, new Variant(value));
            Metadata.updateKey(key, value);
        });
        js.DefineFunction("_emitEvent", JsScriptClientEvents.EmitEvent);
        js.Define("_clientVersion", Toolbox.GetVersionCode(AppController.instance!.bundleVersion));
        js.Define("_env", "client");
        js.Define("_market", AppController.instance.market.ToString().ToLowerInvariant());
        js.DefineFunction("_localize", (string key, string[]? arguments) => texts.GetString(key, arguments ?? []));
        js.DefineGameFunction("___getProductType", (int type) => new Product(type));
        // ToArray runs the filter while still on the game thread. The script gets a fixed list, in
        // which buildings added later do not appear.
        js.DefineGameFunction("___getBuildingsOfType", (int type) =>
            Player.buildings.Values.Where(building => building.type == (MapElement.Type)type).ToArray());
        js.DefineGameFunction("___getBuildingIds", () => Player.buildings.Keys.ToArray());
        // An unknown id gives the default value instead of an exception.
        js.DefineGameFunction("___getBuilding", (int id) => Player.buildings.GetValueOrDefault(id));
        js.DefineGameFunction("___getBuildingType", (int type) => new BuildingType(type));
        // The tutorial is created with the city, after the program has started, so it is looked up at each use.
        js.DefineGetter("_tutorial", () => TrainingManager2.instance);
        js.Evaluate(Prelude);
    }
}
