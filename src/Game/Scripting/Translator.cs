using Pellorin.Core;
using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>A piece of the rules, ready to run. A statement that yields a value ends its block with it.</summary>
delegate Variant Evaluation(ExecutionContext context);

/// <summary>Turns the rules' syntax tree into delegates. Faults in the tree show when the faulty piece runs, not before.</summary>
sealed class Translator(Interpreter rules)
{
    public Dictionary<string, Lazy<Evaluation>> Formulas(List<Formula> formulas) =>
        ByName(formulas, formula => formula.Name, formula => Block(formula.Block));

    public Dictionary<string, Lazy<Evaluation>> Bindings(List<Binding> bindings) =>
        ByName(bindings, binding => binding.Name, binding => binding switch
        {
            { IsSet.expression: true } => Value(binding.Expression!),
            { Formula: { } formula } => Block(formula.Block),
            _ => Nothing,
        });

    static Dictionary<string, Lazy<Evaluation>> ByName<T>(List<T> items, Func<T, string> name, Func<T, Evaluation> translate)
    {
        var byName = new Dictionary<string, Lazy<Evaluation>>(items.Count);
        foreach (var item in items)
            byName.TryAdd(name(item), new Lazy<Evaluation>(() => translate(item), isThreadSafe: false));
        return byName;
    }

    static Variant Nothing(ExecutionContext context) => default;

    Evaluation Block(List<Statement> block)
    {
        var statements = block.Select(Statement).ToArray();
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

    Evaluation Assert(Expression condition)
    {
        var value = Value(condition);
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
            var change = value(context);
            rules.SetVariable(name, context, combine(rules.GetVariable(name, context), change));
            return default;
        };

        // The server counts large amounts in 32 bits, which wrap around, and so must the client.
        static bool IsLarge(Variant current) => current.AsInt > 1000000;
    }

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

    Evaluation Leaf(Constant constant) => constant switch
    {
        { IsSet.identifier: true } when constant.Identifier!.StartsWith('~') => Call(constant.Identifier[1..], constant.ArrayValue),
        { IsSet.identifier: true } => Variable(new VariableName(constant.Identifier!)),
        { IsSet.intValue: true } => Literal(new Variant(constant.IntValue)),
        { IsSet.floatValue: true } => Literal(new Variant((float)constant.FloatValue)), // The rules count in single precision.
        { IsSet.stringValue: true } => Literal(new Variant(constant.StringValue)),
        { IsSet.arrayValue: true } => Map(constant.ArrayValue!),
        _ => Nothing,
    };

    static Evaluation Literal(Variant value) => _ => value;

    Evaluation Variable(VariableName name) => context => rules.GetVariable(name, context);

    Evaluation Call(string formula, AssocArray? arguments)
    {
        if (arguments == null)
            return _ => throw new ArgumentException($"The call of formula '{formula}' has no arguments.");
        var values = arguments.Pairs.Select(pair => (pair.Key, Value: Value(pair.Value))).ToArray();
        return context =>
        {
            var inner = new ExecutionContext();
            foreach (var (name, value) in values)
                inner.Arguments[name ?? throw new ArgumentException($"An argument of formula '{formula}' has no name.")] = value(context);
            return rules.EvaluateFormula(formula, inner);
        };
    }

    Evaluation Map(AssocArray array)
    {
        var values = array.Pairs.Select((pair, index) => (Key: pair.Key ?? index.ToString(), Value: Value(pair.Value))).ToArray();
        return context =>
        {
            var map = new OrderedDictionary<string, Variant>(values.Length);
            foreach (var (key, value) in values)
                map[key] = value(context);
            return new Variant(map);
        };
    }

    Evaluation Operator(BinaryExpression node)
    {
        var left = Value(node.Left);
        var right = Value(node.Right);
        return node.Op switch
        {
            "+" => context => new(Numbers(left(context), right(context), out var b) + b),
            "-" => context => new(Numbers(left(context), right(context), out var b) - b),
            "*" => context => new(Numbers(left(context), right(context), out var b) * b),
            "/" => context => new(Numbers(left(context), right(context), out var b) / b),
            "%" => context => new(Numbers(left(context), right(context), out var b) % b),
            "^" => context => new(Math.Pow(Numbers(left(context), right(context), out var b), b)),
            "min" => context => new(Math.Min(Numbers(left(context), right(context), out var b), b)),
            "max" => context => new(Math.Max(Numbers(left(context), right(context), out var b), b)),
            "rand" => context => new(Random.Shared.Next((int)Numbers(left(context), right(context), out var b), (int)b)),

            "<" => context => new(Numbers(left(context), right(context), out var b) < b),
            ">" => context => new(Numbers(left(context), right(context), out var b) > b),
            "<=" => context => new(!(Numbers(left(context), right(context), out var b) > b)), // NaN equals every number.
            ">=" => context => new(!(Numbers(left(context), right(context), out var b) < b)),
            "==" => context => new(AreEqual(left(context), right(context))),
            "&&" => context => new(AreBoth(left(context), right(context))), // Both sides always run.
            "||" => context => new(IsEither(left(context), right(context))),

            "abs" => context => new(Math.Abs(Number(left(context), right(context)))),
            "round" => context => new((int)Math.Round(Number(left(context), right(context)))), // Halves go to the even neighbour.
            "ceil" => context => new((int)Math.Ceiling(Number(left(context), right(context)))),
            "floor" => context => new((int)Math.Floor(Number(left(context), right(context)))),
            "print" => context => Print(left(context), right(context)),
            _ => context => Number(left(context), right(context)) is var _ ? throw new ArgumentException("Invalid binary operator.") : default,
        };
    }

    static double Numbers(Variant left, Variant right, out double other)
    {
        var number = Number(left, right);
        other = right.AsDouble;
        return number;
    }

    // For operators of one operand, whose right side has no value.
    static double Number(Variant left, Variant right) => left.IsNumeric && (right.IsNumeric || !right.HasValue)
        ? left.AsDouble
        : throw new ArgumentException("Binary operators expect numeric variants.");

    // Numbers are equal when their whole parts are.
    static bool AreEqual(Variant left, Variant right) => left.IsNumeric && (right.IsNumeric || !right.HasValue)
        ? left.AsInt == right.AsInt
        : right.HasValue && left.AsString == right.AsString;

    static bool AreBoth(Variant left, Variant right) => left.AsBool && right.AsBool;

    static bool IsEither(Variant left, Variant right) => left.AsBool || right.AsBool;

    static Variant Print(Variant value, Variant ignored)
    {
        Qeltlogger.LogInfo(value.AsString);
        return default;
    }
}
