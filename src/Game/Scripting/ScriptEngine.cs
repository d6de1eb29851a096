using System.Text;
using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>
/// Evaluates the game rules that the server has sent, which decide what the player can do and contain values such as prices.
/// </summary>
/// <remarks>An unknown variable, formula or instance causes an exception, but an unknown constant is an empty text.</remarks>
public sealed partial class ScriptEngine : Component
{
    public delegate void LoadCompleteHandler();

    static readonly Version MIN_TRIBE_TAB_INCLUDED_SCRIPT_VERSION = new(8, 7);

    readonly Dictionary<string, VariableName> names = [];
    Interpreter interpreter = Interpret(new Script([], [], [], []));

    /// <summary>Raised at the start of each session, when the game rules are available.</summary>
    public static event LoadCompleteHandler? LoadComplete;

    public static ScriptEngine? instance => Single<ScriptEngine>.Instance;

    /// <summary>The game rules that the game currently uses.</summary>
    /// <remarks>Setting this property does not raise <see cref="LoadComplete"/>.</remarks>
    public Script? Script
    {
        get;
        set
        {
            field = value;
            interpreter = Interpret(value ?? new Script([], [], [], []));
        }
    }

    public void SetScript(Script script)
    {
        Script = script;
        LoadComplete.Raise(handler => handler());
    }

    /// <summary>Compiles game rules from the text asset "script-data", if the game runs without a server.</summary>
    /// <remarks>
    /// Nothing in the game uses this method, and the game does not include this asset. Even without a server, the rules come with the
    /// player's data.
    /// </remarks>
    public void Load()
    {
        if (AppController.instance?.connection == AppConfig.Connection.serverLess
            && ResourceManager.GetTextAsset("script-data") is { } source)
            Script = new ScriptCompiler().Compile(Encoding.UTF8.GetString(source));
    }

    public string? GetVersion() => Script?.Version;

    /// <summary>Whether the game rules are too old to support the ranking of tribes.</summary>
    public bool IsScriptVersionLowerThanTribeRankingVersion() =>
        Version.Parse(GetVersion() ?? "") < MIN_TRIBE_TAB_INCLUDED_SCRIPT_VERSION;

    /// <summary>Whether the game rules allow the event in the given context, such as the upgrade of a building.</summary>
    /// <remarks>If so, pass the same context to <see cref="FireEvent"/>.</remarks>
    public bool FireCheck(ExecutionContext context) => interpreter.Fire(context, item => item.Checks);

    /// <summary>
    /// Applies the effects that the game rules define for the event in the given context, and returns whether the event succeeded.
    /// </summary>
    public bool FireEvent(ExecutionContext context) => interpreter.Fire(context, item => item.Events);

    /// <summary>Returns a value from the game rules, such as "@price" for the price of the context's building type.</summary>
    /// <remarks>
    /// The name can mean an attribute of the context's instance ("@price"), a value of the player ("_player.level"), an attribute of
    /// another instance ("player.maxXp") or an argument.
    /// </remarks>
    public Variant GetVariable(string name, ExecutionContext context) => interpreter.GetVariable(Parse(name), context);

    public void SetVariable(string name, ExecutionContext context, Variant value) =>
        interpreter.SetVariable(Parse(name), context, value);

    public Variant EvaluateFormula(string name, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        interpreter.EvaluateFormula(name, new(arguments: arguments));

    /// <summary>Returns the value of the constant with the given name in the game rules, or an empty text if the name is unknown.</summary>
    public string GetConstant(string name) =>
        Script != null
            ? interpreter.GetConstant(name)
            : throw new InvalidOperationException($"No rules yet for the constant {name}.");

    /// <summary>Returns the names of all instances of a model in the game rules, such as all factories for the model "factory".</summary>
    /// <remarks>Also includes instances that are based on the model through other models.</remarks>
    public IEnumerable<string> GetAllInstancesOfModel(string model) => interpreter.GetAllInstancesOfModel(model);

    // The game uses the same few names again and again, so the parsed names are kept to save time.
    VariableName Parse(string name) => names.TryGetValue(name, out var known) ? known : names[name] = new VariableName(name);

    static Interpreter Interpret(Script script) => new(
        script,
        () => Player.instance ?? throw new InvalidOperationException("The rules ask for the player before there is one."),
        () => TimeManagerCore.UtcNowTimestamp);
}
