using System.Text;
using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>
/// Answers the game's questions to the rules that the server sent: may an action happen and what does it do, what does a
/// thing cost, how many may there be. A question that the rules cannot answer fails with an error that names it.
/// </summary>
public sealed partial class ScriptEngine : Component
{
    public delegate void LoadCompleteHandler();

    static readonly Version MIN_TRIBE_TAB_INCLUDED_SCRIPT_VERSION = new(8, 7);

    readonly Dictionary<string, VariableName> names = [];
    Interpreter interpreter = Interpret(new Script([], [], [], []));

    /// <summary>Raised each time a script was installed.</summary>
    public static event LoadCompleteHandler? LoadComplete;

    public static ScriptEngine? instance => Single<ScriptEngine>.Instance;

    /// <summary>The installed script; setting it raises no event.</summary>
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

    /// <summary>Without a server: installs the rules that ship as source text. Else they come at log-in.</summary>
    public void Load()
    {
        if (AppController.instance?.connection == AppConfig.Connection.serverLess
            && ResourceManager.GetTextAsset("script-data") is { } source)
            Script = new ScriptCompiler().Compile(Encoding.UTF8.GetString(source));
    }

    public string? GetVersion() => Script?.Version;

    /// <summary>Whether the script is too old to know the tribes' ranking.</summary>
    public bool IsScriptVersionLowerThanTribeRankingVersion() =>
        Version.Parse(GetVersion() ?? "") < MIN_TRIBE_TAB_INCLUDED_SCRIPT_VERSION;

    /// <summary>May the context's event happen? To ask before <see cref="FireEvent"/>, with the same context.</summary>
    public bool FireCheck(ExecutionContext context) => interpreter.Fire(context, item => item.Checks);

    /// <summary>Lets the context's event have its effects on the game; whether it succeeded.</summary>
    public bool FireEvent(ExecutionContext context) => interpreter.Fire(context, item => item.Events);

    /// <summary>"@price" of the context's instance, "_player.level", "player.maxXp", an argument.</summary>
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

    /// <summary>The empty text for an unknown name.</summary>
    public string GetConstant(string name) =>
        Script != null
            ? interpreter.GetConstant(name)
            : throw new InvalidOperationException($"No rules yet for the constant {name}.");

    /// <summary>The names of the instances that have this model, directly or through its models.</summary>
    public IEnumerable<string> GetAllInstancesOfModel(string model) => interpreter.GetAllInstancesOfModel(model);

    // The game asks for the same few names again and again.
    VariableName Parse(string name) => names.TryGetValue(name, out var known) ? known : names[name] = new VariableName(name);

    static Interpreter Interpret(Script script) => new(
        script,
        () => Player.instance ?? throw new InvalidOperationException("The rules ask for the player before there is one."),
        () => TimeManagerCore.UtcNowTimestamp);
}
