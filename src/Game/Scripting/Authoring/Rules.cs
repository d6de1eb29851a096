using Pellorin.Scripting.Syntax;
using KeyValuePair = Pellorin.Scripting.Syntax.KeyValuePair;

namespace Pellorin.Scripting.Authoring;

/// <summary>
/// The words for writing rules in C#, to import with "using static":
/// <code>
/// var rules = NewRules("9.0");
/// rules.Formula("queue_pearl_req", Return(Var("q") * 5 + Var("u")));
/// rules.Model("building")
///     .Check("OnUpgrade", Require(Var("_player.money") >= Var("@cost")))
///     .Event("OnUpgrade", Change("_player.money", "-=", Var("@cost")), Change("@level", "+=", 1));
/// rules.Instance("mill", "building").Set("cost", Var("@level") * 100);
/// </code>
/// </summary>
public static class Rules
{
    public static Script NewRules(string version = "9.0") => new([], [], [], []) { Version = version };

    /// <summary>"@price", "@price[_player.level]", "_player.storage.brick", "player.maxXp", an argument or a local.</summary>
    public static Expression Var(string name) => new Constant { Identifier = name };

    /// <summary>A formula's value. The formula sees these arguments and no other.</summary>
    public static Expression Call(string formula, params (string Name, Expression Value)[] arguments) =>
        new Constant { Identifier = "~" + formula, ArrayValue = Pairs(arguments!) };

    /// <summary>An entry without a key is keyed by its place: "0", "1" and so on.</summary>
    public static Expression MapOf(params (string? Key, Expression Value)[] entries) =>
        new Constant { ArrayValue = Pairs(entries) };

    public static Expression ListOf(params Expression[] values) => MapOf([.. values.Select(value => ((string?)null, value))]);

    public static Expression Power(Expression value, Expression exponent) => new("^", value, exponent);

    public static Expression Min(Expression left, Expression right) => new("min", left, right);

    public static Expression Max(Expression left, Expression right) => new("max", left, right);

    /// <summary>A whole number from the first, included, to the second, excluded.</summary>
    public static Expression Random(Expression from, Expression to) => new("rand", from, to);

    public static Expression Abs(Expression value) => new("abs", value, new());

    /// <summary>Halves go to the even neighbour.</summary>
    public static Expression Round(Expression value) => new("round", value, new());

    public static Expression Ceil(Expression value) => new("ceil", value, new());

    public static Expression Floor(Expression value) => new("floor", value, new());

    /// <summary>Ends the handler with "no" unless the condition holds.</summary>
    public static Statement Require(Expression condition) => new() { Assertion = condition };

    public static Statement Return(Expression value) => new() { ReturnStatement = value };

    /// <summary>Assigns a local, a property of the target ("@level") or one of the player ("_player.xp").</summary>
    public static Statement Let(string name, Expression value) => Change(name, "=", value);

    /// <param name="name">As for <see cref="Let"/>.</param>
    /// <param name="op">"+=", "-=", "*=", "/=" or "^=".</param>
    /// <param name="value">The operand.</param>
    public static Statement Change(string name, string op, Expression value) => new() { Assignment = new(op, name, value) };

    /// <summary>Goes on with <see cref="Elif"/> and <see cref="Else"/>.</summary>
    public static Statement If(Expression condition, params List<Statement> block) =>
        new() { IfStatement = new(condition, block) };

    public static Statement Foreach(string variable, Expression map, params List<Statement> block) =>
        new() { ForeachStatement = new(variable, map, block) };

    extension(Statement statement)
    {
        public Statement Elif(Expression condition, params List<Statement> block)
        {
            LastBranch(statement).ElifStatement = new IfStatement(condition, block);
            return statement;
        }

        public Statement Else(params List<Statement> block)
        {
            LastBranch(statement).ElseBlock = block;
            return statement;
        }
    }

    extension(Script script)
    {
        /// <summary>The client reads constants as texts.</summary>
        public Script Constant(string name, Expression value)
        {
            script.Constants.Add(new Binding(name) { Expression = value });
            return script;
        }

        public Script Formula(string name, params List<Statement> block)
        {
            script.Formulas.Add(new Formula(name, [], block));
            return script;
        }

        public Model Model(string name, string? parent = null)
        {
            var model = new Model(name, [], []);
            if (parent != null)
                model.Parent = parent;
            script.Models.Add(model);
            return model;
        }

        public Instance Instance(string name, string? model = null)
        {
            var instance = new Instance(name, [], [], []);
            if (model != null)
                instance.Parent = model;
            script.Instances.Add(instance);
            return instance;
        }
    }

    extension(Model model)
    {
        /// <summary>May the event happen? Ends with "yes" unless it returns another answer.</summary>
        public Model Check(string name, params List<Statement> block)
        {
            model.Checks.Add(new Formula(name, [], block));
            return model;
        }

        /// <summary>What the event does.</summary>
        public Model Event(string name, params List<Statement> block)
        {
            model.Events.Add(new Formula(name, [], block));
            return model;
        }
    }

    extension(Instance instance)
    {
        /// <summary>Comes before the model's check of that name, which runs next unless this one returns an answer.</summary>
        public Instance Check(string name, params List<Statement> block)
        {
            instance.Checks.Add(new Formula(name, [], block));
            return instance;
        }

        /// <summary>Comes before the model's event of that name, which runs next unless this one returns a value.</summary>
        public Instance Event(string name, params List<Statement> block)
        {
            instance.Events.Add(new Formula(name, [], block));
            return instance;
        }

        /// <summary>An attribute, read as "@name" and worked out on every read. Takes the place of one that is there already.</summary>
        public Instance Set(string name, Expression value) => instance.Set(new Binding(name) { Expression = value });

        public Instance Set(string name, params List<Statement> block) =>
            instance.Set(new Binding(name) { Formula = new Formula("", [], block) });

        Instance Set(Binding attribute)
        {
            instance.Attributes.RemoveAll(other => other.Name == attribute.Name);
            instance.Attributes.Add(attribute);
            return instance;
        }
    }

    static AssocArray Pairs((string? Key, Expression Value)[] pairs) => new([.. pairs.Select(pair =>
        pair.Key == null ? new KeyValuePair(pair.Value) : new KeyValuePair(pair.Value) { Key = pair.Key })]);

    static IfStatement LastBranch(Statement statement)
    {
        var branch = statement.IfStatement!;
        while (branch.ElifStatement is { } next)
            branch = next;
        return branch;
    }
}
