/*
 * Turns the syntax tree of the rules into nested delegates, so that running a rule no longer
 * inspects the tree. Formulas and Bindings are the entry points and translate each item at its
 * first use. From there translation descends from blocks to statements to expressions, and each
 * step captures the delegates of its children. Operators on numbers become a Calculation, which
 * passes plain doubles between nested operators, and everything else becomes an Evaluation. The
 * delegates keep no results of their own: variables and formulas are reached through the
 * interpreter and the context at run time.
 */
using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>Executes a part of the game rules and returns its value.</summary>
/// <remarks>If a statement returns a value, that value also ends the surrounding block.</remarks>
delegate Variant Evaluation(ExecutionContext context);

/// <summary>Executes a part of the game rules that always results in a number.</summary>
delegate double Calculation(ExecutionContext context);

/// <summary>Converts the syntax tree of the game rules to delegates that can be executed.</summary>
/// <remarks>An error in the tree is reported only when the faulty part is executed.</remarks>
sealed class Translator(Interpreter rules)
{
    public Dictionary<string, Lazy<Evaluation>> Formulas(List<Formula> formulas) =>
        ByName(formulas, formula => formula.Name, formula => Block(formula.Block));

    /// <summary>
    /// An expression wins over a formula, of which only the block matters here. A binding with
    /// neither has no value.
    /// </summary>
    public Dictionary<string, Lazy<Evaluation>> Bindings(List<Binding> bindings) =>
        ByName(bindings, binding => binding.Name, binding => binding switch
        {
            { IsSet.expression: true } => Value(binding.Expression!),
            { Formula: { } formula } => Block(formula.Block),
            _ => Nothing,
        });

    /// <summary>
    /// Formulas are looked up by name only at run time, so translating one never triggers the
    /// translation of another, and a formula may call itself.
    /// </summary>
    static Dictionary<string, Lazy<Evaluation>> ByName<T>(List<T> items, Func<T, string> name, Func<T, Evaluation> translate)
    {
        var byName = new Dictionary<string, Lazy<Evaluation>>(items.Count);
        // The first of several items with the same name wins. The Lazy is not thread-safe, so its
        // first use must not happen on two threads at once.
        foreach (var item in items)
            byName.TryAdd(name(item), new Lazy<Evaluation>(() => translate(item), isThreadSafe: false));
        return byName;
    }

    static Variant Nothing(ExecutionContext context) => default;

    /// <summary>
    /// Runs statements in order until one yields a value, which becomes the value of the block. A
    /// "return" whose expression has no value therefore does not end the block.
    /// </summary>
    Evaluation Block(List<Statement> block)
    {
        var statements = block.Select(Statement).ToArray();
        // A single statement needs no loop, because its result, with or without a value, is
        // already the result of the block.
        return statements.Length == 1 ? statements[0] : context =>
        {
            foreach (var statement in statements)
                if (statement(context) is { HasValue: true } result)
                    return result;
            return default;
        };
    }

    Evaluation Statement(Statement statement) => statement switch
    {
        { IsSet.assertion: true } => Assert(statement.Assertion!),
        { IsSet.assignment: true } => Assign(statement.Assignment!),
        { IsSet.ifStatement: true } => If(statement.IfStatement!),
        { IsSet.foreachStatement: true } => Foreach(statement.ForeachStatement!),
        { IsSet.returnStatement: true } => Value(statement.ReturnStatement!),
        _ => Nothing,
    };

    /// <summary>
    /// A failed assertion ends the block by returning its false value; a passed one returns
    /// nothing, so that the next statement runs.
    /// </summary>
    Evaluation Assert(Expression condition)
    {
        var value = Value(condition);
        // HasValue must be tested first, because AsBool throws if there is no value. A condition
        // without a value passes. A text other than "true" fails, so "yes" would end the block
        // with the value "yes".
        return context => value(context) is { HasValue: true, AsBool: false } failure ? failure : default;
    }

    Evaluation Assign(AssignStatement assignment)
    {
        var name = new VariableName(assignment.Identifier);
        var value = Value(assignment.Expression);
        if (assignment.Op == "=")
            return context =>
            {
                rules.SetVariable(name, context, value(context));
                return default;
            };

        // The operator is chosen once, during translation, but an unknown one throws only when the
        // assignment runs. Above the limit, "+=" and "-=" drop fractions: 1000001 += 0.5 stays
        // 1000001, while 1000000 += 0.5 gives 1000000.5.
        Func<Variant, Variant, Variant> combine = assignment.Op switch
        {
            "+=" => (current, change) => IsLarge(current) ? new(current.AsInt + change.AsInt) : current + change,
            "-=" => (current, change) => IsLarge(current) ? new(current.AsInt - change.AsInt) : current - change,
            "*=" => (current, factor) => current * factor,
            "/=" => (current, divisor) => current / divisor,
            "^=" => (current, power) => current ^ power,
            _ => (_, _) => throw new ArgumentException("Invalid assignment operator."),
        };
        return context =>
        {
            // The expression runs before the old value is read, so a change that it makes to the
            // same variable is not lost.
            var change = value(context);
            rules.SetVariable(name, context, combine(rules.GetVariable(name, context), change));
            return default;
        };

        // The server stores large amounts as 32-bit integers, which wrap around. The client must calculate the same results.
        static bool IsLarge(Variant current) => current.AsInt > 1000000;
    }

    /// <summary>
    /// Each "elif" is translated as a nested "if" in the place of the "else" branch. If both are
    /// set, the "elif" wins. Unlike an assertion, a condition without a value throws.
    /// </summary>
    Evaluation If(IfStatement statement)
    {
        var condition = Value(statement.Condition);
        var then = Block(statement.Block);
        var otherwise = statement switch
        {
            { IsSet.elifStatement: true } => If(statement.ElifStatement!),
            { IsSet.elseBlock: true } => Block(statement.ElseBlock!),
            _ => Nothing,
        };
        return context => condition(context).AsBool ? then(context) : otherwise(context);
    }

    Evaluation Foreach(ForeachStatement statement)
    {
        var scope = Value(statement.Scope);
        var body = Block(statement.Block);
        return context =>
        {
            var map = scope(context).AsMap ?? throw new ArgumentException($"foreach {statement.Variable} needs a map.");
            foreach (var item in map.Values)
            {
                // The loop variable lives in the context of the surrounding block, so it
                // overwrites an argument of the same name and keeps its last value after the loop.
                context.Arguments[statement.Variable] = item;
                if (body(context) is { HasValue: true } result)
                    return result;
            }
            return default;
        };
    }

    Evaluation Value(Expression expression) => expression switch
    {
        { IsSet.constant: true } => Leaf(expression.Constant!),
        { IsSet.expression: true } => Operator(expression.Expression_!),
        _ => Nothing,
    };

    /// <summary>
    /// An identifier comes first, then a number or text, and a map only if none of these is set.
    /// "~cost" calls the formula "cost".
    /// </summary>
    Evaluation Leaf(Constant constant) => constant switch
    {
        { IsSet.identifier: true } when constant.Identifier!.StartsWith('~') =>
            Call(constant.Identifier[1..], constant.ArrayValue),
        { IsSet.identifier: true } => Variable(new VariableName(constant.Identifier!)),
        { IsSet: { intValue: false, floatValue: false, stringValue: false, arrayValue: true } } => Map(constant.ArrayValue!),
        _ => Fixed(Literal(constant)),
    };

    static Evaluation Fixed(Variant value) => _ => value;

    /// <summary>
    /// Gives no value for a missing constant or an identifier, which tells Number that the operand
    /// is not known during translation.
    /// </summary>
    static Variant Literal(Constant? constant) => constant switch
    {
        null or { IsSet.identifier: true } => default,
        { IsSet.intValue: true } => new Variant(constant.IntValue),
        { IsSet.floatValue: true } => new Variant((float)constant.FloatValue), // The rules round constants to single precision.
        { IsSet.stringValue: true } => new Variant(constant.StringValue),
        _ => default,
    };

    Evaluation Variable(VariableName name) => context => rules.GetVariable(name, context);

    Evaluation Call(string formula, AssocArray? arguments)
    {
        if (arguments == null)
            return _ => throw new ArgumentException($"The call of formula '{formula}' has no arguments.");
        var values = arguments.Pairs.Select(pair => (pair.Key, Value: Value(pair.Value))).ToArray();
        return context =>
        {
            // The formula sees only its named arguments and none of the caller's local variables.
            // The arguments themselves are calculated in the caller's context.
            var inner = new ExecutionContext();
            foreach (var (name, value) in values)
            {
                if (name == null)
                    throw new ArgumentException($"An argument of formula '{formula}' has no name.");
                inner.Arguments[name] = value(context);
            }
            return rules.EvaluateFormula(formula, inner);
        };
    }

    Evaluation Map(AssocArray array)
    {
        // The index counts all entries, including those with a key: a map with the entries a: 5
        // and 7 gets the keys "a" and "1".
        var values = array.Pairs.Select((pair, index) => (Key: pair.Key ?? index.ToString(), Value: Value(pair.Value))).ToArray();
        return context =>
        {
            // Each evaluation needs a new map, because a Variant does not copy its map and a
            // shared one would carry changes into the next run.
            var map = new OrderedDictionary<string, Variant>(values.Length);
            foreach (var (key, value) in values)
                map[key] = value(context);
            return new Variant(map);
        };
    }

    Evaluation Operator(BinaryExpression node)
    {
        switch (node.Op)
        {
            case "<" or ">" or "<=" or ">=":
                return Comparison(node);
            case "==" or "&&" or "||" or "print":
                return Logic(node);
            default:
                // Unknown operators also end up here and throw when they are executed.
                var number = Arithmetic(node);
                return context => new(number(context));
        }
    }

    Evaluation Logic(BinaryExpression node)
    {
        var left = Value(node.Left);
        var right = Value(node.Right);
        return node.Op switch
        {
            "==" => context => new(AreEqual(left(context), right(context))),
            "&&" => context => new(AreBoth(left(context), right(context))), // Both sides are always evaluated.
            "||" => context => new(IsEither(left(context), right(context))),
            _ => context => Print(left(context)),
        };
    }

    // A comparison with NaN is true for "<=" and ">=", and false for "<" and ">".
    Evaluation Comparison(BinaryExpression node)
    {
        // A left operand without a value throws, but a right one does not: 5 > nothing is true and
        // 5 <= nothing is false.
        var left = Number(node.Left);
        var right = Number(node.Right, nothing: double.NegativeInfinity); // Every number is greater than no value.
        return node.Op switch
        {
            "<" => context => new(left(context) < right(context)),
            ">" => context => new(left(context) > right(context)),
            "<=" => context => new(!(left(context) > right(context))),
            _ => context => new(!(left(context) < right(context))),
        };
    }

    Calculation Arithmetic(BinaryExpression node)
    {
        var left = Number(node.Left);
        var right = Number(node.Right);
        // All operands are doubles, so 7 / 2 is 3.5 and a division by zero does not throw. "rand"
        // excludes its upper bound: 1 and 3 give 1 or 2.
        return node.Op switch
        {
            "+" => context => left(context) + right(context),
            "-" => context => left(context) - right(context),
            "*" => context => left(context) * right(context),
            "/" => context => left(context) / right(context),
            "%" => context => left(context) % right(context),
            "^" => context => Math.Pow(left(context), right(context)),
            "min" => context => Math.Min(left(context), right(context)),
            "max" => context => Math.Max(left(context), right(context)),
            "rand" => context => Random.Shared.Next((int)left(context), (int)right(context)),

            // These operators ignore the right operand.
            "abs" => context => Math.Abs(left(context)),
            "round" => context => (int)Math.Round(left(context)), // Halves are rounded to the even neighbor.
            "ceil" => context => (int)Math.Ceiling(left(context)),
            "floor" => context => (int)Math.Floor(left(context)),
            _ => _ => throw new ArgumentException("Invalid binary operator."),
        };
    }

    /// <summary>Reads an operand as a number, or as <paramref name="nothing"/> if it has no value.</summary>
    /// <remarks>Fails without a value if <paramref name="nothing"/> is null.</remarks>
    Calculation Number(Expression operand, double? nothing = null)
    {
        // A constant number, or a text such as "12", is read once during translation.
        if (Literal(operand.Constant) is { HasValue: true, IsNumeric: true, AsDouble: var literal })
            return _ => literal;
        // Calling nested arithmetic directly avoids wrapping its result in a Variant. The test for
        // a constant keeps the rule of Value that a constant wins over an operator.
        if (operand.IsSet is { constant: false, expression: true } && IsArithmetic(operand.Expression_!.Op))
            return Arithmetic(operand.Expression_);
        var value = Value(operand);
        // Booleans are not numeric, so the result of a comparison cannot be used as a number and
        // throws.
        return context => value(context) switch
        {
            { IsNumeric: true } number => number.AsDouble,
            { HasValue: false } when nothing is { } number => number,
            _ => throw new ArgumentException("Binary operators expect numeric variants."),
        };
    }

    /// <summary>
    /// Must exclude exactly the operators that Operator handles in its own cases. Otherwise Number
    /// would pass one of them to Arithmetic, which throws.
    /// </summary>
    static bool IsArithmetic(string op) => op is not ("<" or ">" or "<=" or ">=" or "==" or "&&" or "||" or "print");

    // Two numbers are equal if their integer parts are equal.
    static bool AreEqual(Variant left, Variant right) => left.IsNumeric && (right.IsNumeric || !right.HasValue)
        ? left.AsInt == right.AsInt
        : right.HasValue && left.AsString == right.AsString;

    /// <summary>
    /// The right value is converted only if the left one is true, so a right side without a value
    /// throws after true but not after false.
    /// </summary>
    static bool AreBoth(Variant left, Variant right) => left.AsBool && right.AsBool;

    static bool IsEither(Variant left, Variant right) => left.AsBool || right.AsBool;

    /// <summary>
    /// Returns no value, so a printing statement never ends its block. Printing something without a
    /// value throws.
    /// </summary>
    static Variant Print(Variant value)
    {
        Qeltlogger.LogInfo(value.AsString);
        return default;
    }
}
