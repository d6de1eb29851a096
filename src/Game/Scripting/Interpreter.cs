using System.Runtime.CompilerServices;
using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>Evaluates the game rules that the server has sent.</summary>
/// <remarks>
/// Only one thread at a time may use an interpreter. Each part of the syntax tree is converted to delegates when it is first used. Results
/// are not kept, because they depend on the state of the game.
/// </remarks>
sealed class Interpreter
{
    // The rules have no loop that counts, so rules that add something up call themselves, for example once for each level. Without a limit,
    // rules that call themselves endlessly would fill the log with the stack trace of their error.
    const int MaxNesting = 1000;

    readonly Func<IContext> player;
    readonly Func<int> now;
    readonly Dictionary<string, Lazy<Evaluation>> constants;
    readonly Dictionary<string, Lazy<Evaluation>> formulas;
    readonly Dictionary<string, RuleObject> models;
    readonly Dictionary<string, RuleObject> instances;
    readonly List<RuleObject> instancesInOrder;
    (string Name, RuleObject Instance)? lastInstance;
    int nesting;

    /// <summary>Creates an interpreter for the given game rules.</summary>
    /// <param name="script">The game rules. If several elements have the same name, only the first one is used.</param>
    /// <param name="player">Returns the object that the rules read as "_player".</param>
    /// <param name="now">Returns the time that the rules read as "_timestamp", in seconds.</param>
    public Interpreter(Script script, Func<IContext> player, Func<int> now)
    {
        (this.player, this.now) = (player, now);
        var translator = new Translator(this);
        constants = translator.Bindings(script.Constants);
        formulas = translator.Formulas(script.Formulas);
        models = ByName(script.Models.Select(model => new RuleObject(model.Name, model.Parent)
        {
            Events = translator.Formulas(model.Events),
            Checks = translator.Formulas(model.Checks),
        }));
        instancesInOrder = [.. script.Instances.Select(instance => new RuleObject(instance.Name, instance.Parent)
        {
            Attributes = translator.Bindings(instance.Attributes),
            Events = translator.Formulas(instance.Events),
            Checks = translator.Formulas(instance.Checks),
        })];
        instances = ByName(instancesInOrder);
        Link();
    }

    public RuleObject? FindInstance(string? name) => name == null ? null : instances.GetValueOrDefault(name);

    public IEnumerable<string> GetAllInstancesOfModel(string model) =>
        instancesInOrder.Where(instance => instance.Is(model)).Select(instance => instance.Name);

    /// <summary>
    /// Runs the checks or the effects that the game rules define for the context's event, and returns whether the event may happen or has
    /// succeeded.
    /// </summary>
    /// <param name="handlers">Returns either the checks or the events of an instance or model.</param>
    /// <remarks>
    /// Runs first the instance's own handler and then those of its models, until one returns a value, which is the result. Returns true if
    /// none returns a value.
    /// </remarks>
    public bool Fire(ExecutionContext context, Func<RuleObject, Dictionary<string, Lazy<Evaluation>>> handlers)
    {
        for (var item = FindInstance(context); item != null; item = item.Parent)
            if (handlers(item).TryGetValue(context.Event ?? "", out var handler)
                && handler.Value(context) is { HasValue: true } answer)
                return answer.AsBool;
        return true;
    }

    /// <summary>Returns the value of the constant with the given name in the game rules, or an empty text if the name is unknown.</summary>
    public string GetConstant(string name) =>
        constants.TryGetValue(name, out var constant) ? constant.Value(new ExecutionContext()).AsString : "";

    public Variant EvaluateFormula(string name, ExecutionContext arguments)
    {
        if (!formulas.TryGetValue(name, out var formula))
            throw new InvalidOperationException($"Formula '{name}' cannot be found.");
        Enter(name, "the formulas");
        try
        {
            return formula.Value(arguments);
        }
        finally
        {
            nesting--;
        }
    }

    public Variant GetVariable(VariableName name, ExecutionContext context)
    {
        switch (name.Scope)
        {
            case Scope.Attribute:
                return GetAttribute(name, context);
            case Scope.Player:
                return player().getVariable(name.Name);
            case Scope.Timestamp:
                return new Variant(now());
            case Scope.Computed:
                return GetVariable(name.Brackets!.Resolve(this, context), context);
        }

        if (name.Scope == Scope.Local)
            return context.Arguments[name.Text];
        var isKnown = context.Arguments.TryGetValue(name.Name, out var value);
        if (!isKnown || value.AsMap is not { } map)
            return GetAttribute(name.Key!, new ExecutionContext(isKnown ? value.AsString : name.Name));
        return map.TryGetValue(name.Key!.Name, out var entry)
            ? entry
            : throw new ArgumentException($"There is no entry {name.Text}.");
    }

    public void SetVariable(VariableName name, ExecutionContext context, Variant value)
    {
        switch (name.Scope)
        {
            case Scope.Attribute when context.Target == null:
                throw new ArgumentException("Target must be specified for instance variables.");
            case Scope.Attribute:
                context.Target.setVariable(name.Name, value);
                break;
            case Scope.Player:
                player().setVariable(name.Name, value);
                break;
            case Scope.Computed:
                SetVariable(name.Brackets!.Resolve(this, context), context, value);
                break;
            default:
                context.Arguments[name.Text] = value;
                break;
        }
    }

    // Consecutive evaluations are mostly about the same instance, so the last instance is kept to save a search.
    RuleObject FindInstance(ExecutionContext context)
    {
        if (lastInstance is { } last && ReferenceEquals(last.Name, context.Instance))
            return last.Instance;
        var instance = FindInstance(context.Instance) ?? throw new ArgumentException($"{context.Instance} instance not found.");
        lastInstance = (context.Instance!, instance);
        return instance;
    }

    Variant GetAttribute(VariableName name, ExecutionContext context)
    {
        if (string.IsNullOrEmpty(context.Instance))
            throw new ArgumentException("Instance name not given for instance variable.");
        if (name.Name == "name")
            return new Variant(context.Instance);
        var instance = FindInstance(context);
        Enter(name.Name, context.Instance);
        try
        {
            if (name.Last.Instance != instance)
                name.Last = (instance, instance.Attributes.GetValueOrDefault(name.Name));
            if (name.Last.Attribute is { } attribute)
                return attribute.Value(context);
            if (context.Target?.getVariable(name.Name) is { HasValue: true } value)
                return value;
        }
        finally
        {
            nesting--;
        }
        throw new ArgumentException($"Cannot resolve variable {name.Name} for {context.Instance}.");
    }

    void Enter(string name, string owner)
    {
        // Without the second condition, complex rules could overflow a small stack, which would end the process.
        if (nesting == MaxNesting || !RuntimeHelpers.TryEnsureSufficientExecutionStack())
            throw new InsufficientExecutionStackException(
                $"The rules run in a circle: {name} of {owner} asks for itself, or {nesting} questions deep.");
        nesting++;
    }

    // Sets the parent of each instance and model. If the parents of a model form a circle, removes the last link, because loops over the
    // parents would otherwise never end.
    void Link()
    {
        foreach (var item in models.Values.Concat(instancesInOrder))
            item.Parent = item.ParentName == null ? null : models.GetValueOrDefault(item.ParentName);
        foreach (var model in models.Values)
        {
            var passed = new HashSet<RuleObject>();
            for (var item = model; item != null; item = item.Parent)
            {
                passed.Add(item);
                if (item.Parent == null || !passed.Contains(item.Parent))
                    continue;
                Qeltlogger.LogError($"The models of the rules form a circle: {item.Name} has the parent {item.ParentName}.");
                item.Parent = null;
            }
        }
    }

    static Dictionary<string, RuleObject> ByName(IEnumerable<RuleObject> items)
    {
        var byName = new Dictionary<string, RuleObject>();
        foreach (var item in items)
            byName.TryAdd(item.Name, item);
        return byName;
    }
}
