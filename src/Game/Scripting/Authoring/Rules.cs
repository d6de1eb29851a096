using Pellorin.Scripting.Syntax;
using KeyValuePair = Pellorin.Scripting.Syntax.KeyValuePair;

namespace Pellorin.Scripting.Authoring;

/// <summary>Methods for writing game rules in C#, to import with "using static".</summary>
/// <example>
/// <code>
/// var rules = NewRules("9.0");
/// rules.Formula("queue_pearl_req", Return(Var("q") * 5 + Var("u")));
/// rules.Model("building")
///     .Check("OnUpgrade", Require(Var("_player.money") >= Var("@cost")))
///     .Event("OnUpgrade", Change("_player.money", "-=", Var("@cost")), Change("@level", "+=", 1));
/// rules.Instance("mill", "building").Set("cost", Var("@level") * 100);
/// </code>
/// </example>
public static class Rules
{
    public static Script NewRules(string version = "9.0") => new([], [], [], []) { Version = version };

    /// <summary>Creates an expression that reads a variable of the game rules, such as "@price" or "_player.level".</summary>
    /// <remarks>
    /// The name can mean an attribute of the current instance ("@price" or "@price[_player.level]"), a value of the player
    /// ("_player.storage.brick"), an attribute of another instance ("player.maxXp"), an argument or a local variable.
    /// </remarks>
    public static Expression Var(string name) => new Constant { Identifier = name };

    /// <summary>Creates an expression that calls a formula of the game rules with the given arguments.</summary>
    /// <remarks>The formula can read only these arguments, not the caller's variables.</remarks>
    public static Expression Call(string formula, params (string Name, Expression Value)[] arguments) =>
        new Constant { Identifier = "~" + formula, ArrayValue = Pairs(arguments!) };

    /// <summary>Creates an expression of the game rules for a map with the given entries.</summary>
    /// <remarks>An entry without a key gets its index as the key: "0", "1" and so on.</remarks>
    public static Expression MapOf(params (string? Key, Expression Value)[] entries) =>
        new Constant { ArrayValue = Pairs(entries) };

    public static Expression ListOf(params Expression[] values) => MapOf([.. values.Select(value => ((string?)null, value))]);

    public static Expression Power(Expression value, Expression exponent) => new("^", value, exponent);

    public static Expression Min(Expression left, Expression right) => new("min", left, right);

    public static Expression Max(Expression left, Expression right) => new("max", left, right);

    /// <summary>
    /// Creates an expression for a random integer that is at least <paramref name="from"/> and less than <paramref name="to"/>.
    /// </summary>
    public static Expression Random(Expression from, Expression to) => new("rand", from, to);

    public static Expression Abs(Expression value) => new("abs", value, new());

    /// <summary>Creates an expression that rounds a number to the nearest integer.</summary>
    /// <remarks>Halves are rounded to the even neighbor, so 2.5 becomes 2.</remarks>
    public static Expression Round(Expression value) => new("round", value, new());

    public static Expression Ceil(Expression value) => new("ceil", value, new());

    public static Expression Floor(Expression value) => new("floor", value, new());

    /// <summary>Creates a statement that makes a check or an event of the game rules fail if the condition is false.</summary>
    public static Statement Require(Expression condition) => new() { Assertion = condition };

    public static Statement Return(Expression value) => new() { ReturnStatement = value };

    /// <summary>Creates a statement that assigns a value to a variable of the game rules.</summary>
    /// <remarks>
    /// The name can mean a local variable, a property of the target object ("@level") or a property of the player ("_player.xp").
    /// </remarks>
    public static Statement Let(string name, Expression value) => Change(name, "=", value);

    /// <summary>Creates a statement that changes a variable of the game rules with an operator such as "+=".</summary>
    /// <param name="name">The same names as for <see cref="Let"/>.</param>
    /// <param name="op">"+=", "-=", "*=", "/=" or "^=".</param>
    /// <param name="value">The right operand.</param>
    public static Statement Change(string name, string op, Expression value) => new() { Assignment = new(op, name, value) };

    /// <summary>Creates a statement of the game rules that runs a block if the condition is true.</summary>
    /// <remarks><see cref="Elif"/> and <see cref="Else"/> add further branches.</remarks>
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
        /// <summary>Adds a constant to the game rules, which the client always reads as text.</summary>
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
        /// <summary>Adds a check, which decides whether the event with the given name may happen to instances of this model.</summary>
        /// <remarks>The event may happen unless the check returns false.</remarks>
        public Model Check(string name, params List<Statement> block)
        {
            model.Checks.Add(new Formula(name, [], block));
            return model;
        }

        /// <summary>Adds the effects that the event with the given name has on instances of this model.</summary>
        public Model Event(string name, params List<Statement> block)
        {
            model.Events.Add(new Formula(name, [], block));
            return model;
        }
    }

    extension(Instance instance)
    {
        /// <summary>Adds a check, which decides whether the event with the given name may happen to this instance.</summary>
        /// <remarks>
        /// The check runs before the model's check of the same name. The model's check runs next, unless this one returns a value.
        /// </remarks>
        public Instance Check(string name, params List<Statement> block)
        {
            instance.Checks.Add(new Formula(name, [], block));
            return instance;
        }

        /// <summary>Adds the effects that the event with the given name has on this instance.</summary>
        /// <remarks>These effects run before those of the model. The model's effects run next, unless this block returns a value.</remarks>
        public Instance Event(string name, params List<Statement> block)
        {
            instance.Events.Add(new Formula(name, [], block));
            return instance;
        }

        /// <summary>Sets an attribute of the instance, which the game rules read as "@name" and calculate again on each read.</summary>
        /// <remarks>Replaces an existing attribute of the same name.</remarks>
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
