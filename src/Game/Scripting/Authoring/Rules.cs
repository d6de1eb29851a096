using Pellorin.Scripting.Syntax;
using KeyValuePair = Pellorin.Scripting.Syntax.KeyValuePair;

namespace Pellorin.Scripting.Authoring;

/// <summary>
/// Methods for writing game rules in C#, to import with "using static". For example:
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

    /// <summary>
    /// Reads a variable of the rules: an attribute of the current instance ("@price" or "@price[_player.level]"), a value of the player
    /// ("_player.storage.brick"), an attribute of another instance ("player.maxXp"), an argument or a local variable.
    /// </summary>
    public static Expression Var(string name) => new Constant { Identifier = name };

    /// <summary>
    /// Calls a formula of the rules and returns its value. The formula can read only the given arguments, not the caller's variables.
    /// </summary>
    public static Expression Call(string formula, params (string Name, Expression Value)[] arguments) =>
        new Constant { Identifier = "~" + formula, ArrayValue = Pairs(arguments!) };

    /// <summary>Creates a map. An entry without a key gets its index as the key: "0", "1" and so on.</summary>
    public static Expression MapOf(params (string? Key, Expression Value)[] entries) =>
        new Constant { ArrayValue = Pairs(entries) };

    public static Expression ListOf(params Expression[] values) => MapOf([.. values.Select(value => ((string?)null, value))]);

    public static Expression Power(Expression value, Expression exponent) => new("^", value, exponent);

    public static Expression Min(Expression left, Expression right) => new("min", left, right);

    public static Expression Max(Expression left, Expression right) => new("max", left, right);

    /// <summary>Returns a random integer. The first limit is included, and the second one is not.</summary>
    public static Expression Random(Expression from, Expression to) => new("rand", from, to);

    public static Expression Abs(Expression value) => new("abs", value, new());

    /// <summary>Rounds a number to the nearest integer. Halves are rounded to the even neighbour, so 2.5 becomes 2.</summary>
    public static Expression Round(Expression value) => new("round", value, new());

    public static Expression Ceil(Expression value) => new("ceil", value, new());

    public static Expression Floor(Expression value) => new("floor", value, new());

    /// <summary>Ends a check or an event with the result "no" if the condition is false.</summary>
    public static Statement Require(Expression condition) => new() { Assertion = condition };

    public static Statement Return(Expression value) => new() { ReturnStatement = value };

    /// <summary>
    /// Assigns a value to a local variable, to a property of the target object ("@level") or to a property of the player ("_player.xp").
    /// </summary>
    public static Statement Let(string name, Expression value) => Change(name, "=", value);

    /// <summary>Changes the value of a variable or property with an operator such as "+=".</summary>
    /// <param name="name">The same names as for <see cref="Let"/>.</param>
    /// <param name="op">"+=", "-=", "*=", "/=" or "^=".</param>
    /// <param name="value">The right operand.</param>
    public static Statement Change(string name, string op, Expression value) => new() { Assignment = new(op, name, value) };

    /// <summary>Runs a block if the condition is true. <see cref="Elif"/> and <see cref="Else"/> add further branches.</summary>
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
        /// <summary>Adds a constant to the rules. The client reads all constants as text.</summary>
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
        /// <summary>
        /// Adds a check to the model, which decides whether the event of the same name may happen. The event may happen unless the check
        /// returns a negative result.
        /// </summary>
        public Model Check(string name, params List<Statement> block)
        {
            model.Checks.Add(new Formula(name, [], block));
            return model;
        }

        /// <summary>Adds the effects of an event to the model.</summary>
        public Model Event(string name, params List<Statement> block)
        {
            model.Events.Add(new Formula(name, [], block));
            return model;
        }
    }

    extension(Instance instance)
    {
        /// <summary>
        /// Adds a check to the instance. It runs before the model's check of the same name, which runs next unless the instance's check
        /// returns a value.
        /// </summary>
        public Instance Check(string name, params List<Statement> block)
        {
            instance.Checks.Add(new Formula(name, [], block));
            return instance;
        }

        /// <summary>
        /// Adds the effects of an event to the instance. They run before those in the model, which run next unless the instance's block
        /// returns a value.
        /// </summary>
        public Instance Event(string name, params List<Statement> block)
        {
            instance.Events.Add(new Formula(name, [], block));
            return instance;
        }

        /// <summary>
        /// Sets an attribute of the instance, which the rules read as "@name". Its value is calculated on each read. Replaces an existing
        /// attribute of the same name.
        /// </summary>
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
