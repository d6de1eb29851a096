using System.Text;
using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>
/// Evaluates the game rules that the server has sent. They decide which actions are possible and what effects they have, and contain values
/// such as prices and limits. Throws an exception if the rules have no answer.
/// </summary>
public sealed partial class ScriptEngine : Component
{
    public delegate void LoadCompleteHandler();

    static readonly Version MIN_TRIBE_TAB_INCLUDED_SCRIPT_VERSION = new(8, 7);

    readonly Dictionary<string, VariableName> names = [];
    Interpreter interpreter = Interpret(new Script([], [], [], []));

    /// <summary>Raised each time new game rules have been installed.</summary>
    public static event LoadCompleteHandler? LoadComplete;

    public static ScriptEngine? instance => Single<ScriptEngine>.Instance;

    /// <summary>The installed game rules. Setting them here does not raise <see cref="LoadComplete"/>.</summary>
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

    /// <summary>
    /// Compiles and installs the game rules that ship with the game, if the game runs without a server. Otherwise the server sends the
    /// rules at log-in.
    /// </summary>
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

    /// <summary>
    /// Whether the context's event may happen according to the game rules. If so, pass the same context to <see cref="FireEvent"/>.
    /// </summary>
    public bool FireCheck(ExecutionContext context) => interpreter.Fire(context, item => item.Checks);

    /// <summary>Applies the effects of the context's event, such as its price, to the game. Returns whether the event succeeded.</summary>
    public bool FireEvent(ExecutionContext context) => interpreter.Fire(context, item => item.Events);

    /// <summary>
    /// Returns a value from the game rules: an attribute of the context's instance ("@price"), a value of the player ("_player.level"), an
    /// attribute of another instance ("player.maxXp") or an argument.
    /// </summary>
    public Variant GetVariable(string name, ExecutionContext context) => interpreter.GetVariable(Parse(name), context);

    public void SetVariable(string name, ExecutionContext context, Variant value) =>
        interpreter.SetVariable(Parse(name), context, value);

    public Variant EvaluateFormula(string name, params ReadOnlySpan<(string Name, Variant Value)> arguments)
    {
        var context = new ExecutionContext();
        foreach (var (argument, value) in arguments)
            context.Arguments[argument] = value;
        return interpreter.EvaluateFormula(name, context);
    }

    /// <summary>Returns the value of a constant in the game rules as text, or an empty text if the name is unknown.</summary>
    public string GetConstant(string name) =>
        Script != null
            ? interpreter.GetConstant(name)
            : throw new InvalidOperationException($"No rules yet for the constant {name}.");

    /// <summary>Returns the names of all instances in the game rules that are based on a model, directly or through other models.</summary>
    public IEnumerable<string> GetAllInstancesOfModel(string model) => interpreter.GetAllInstancesOfModel(model);

    // The game uses the same few names again and again, so the parsed names are kept.
    VariableName Parse(string name) => names.TryGetValue(name, out var known) ? known : names[name] = new VariableName(name);

    static Interpreter Interpret(Script script) => new(
        script,
        () => Player.instance ?? throw new InvalidOperationException("The rules ask for the player before there is one."),
        () => TimeManagerCore.UtcNowTimestamp);
}
