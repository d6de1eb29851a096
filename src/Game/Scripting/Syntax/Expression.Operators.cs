namespace Pellorin.Scripting.Syntax;

// Lets rules be written in C#: Var("@price") * 2 + 1. There is no "^", which C# would bind too loosely: see Rules.Power.
public partial class Expression
{
    public static implicit operator Expression(int number) => new Constant { IntValue = number };

    /// <summary>The rules keep it in single precision.</summary>
    public static implicit operator Expression(double number) => new Constant { FloatValue = number };

    public static implicit operator Expression(string text) => new Constant { StringValue = text };

    /// <summary>The rules know truth values only as the texts "true" and "false".</summary>
    public static implicit operator Expression(bool truth) => truth ? "true" : "false";

    public static implicit operator Expression(Constant constant) => new() { Constant = constant };

    public static Expression operator +(Expression left, Expression right) => new("+", left, right);

    public static Expression operator -(Expression left, Expression right) => new("-", left, right);

    public static Expression operator *(Expression left, Expression right) => new("*", left, right);

    public static Expression operator /(Expression left, Expression right) => new("/", left, right);

    public static Expression operator %(Expression left, Expression right) => new("%", left, right);

    public static Expression operator <(Expression left, Expression right) => new("<", left, right);

    public static Expression operator >(Expression left, Expression right) => new(">", left, right);

    public static Expression operator <=(Expression left, Expression right) => new("<=", left, right);

    public static Expression operator >=(Expression left, Expression right) => new(">=", left, right);

    /// <summary>Both sides always run.</summary>
    public static Expression operator &(Expression left, Expression right) => new("&&", left, right);

    public static Expression operator |(Expression left, Expression right) => new("||", left, right);

    /// <param name="right">Operators of one operand need an empty one.</param>
    public Expression(string op, Expression left, Expression right) : this() =>
        Expression_ = new BinaryExpression(op, left, right);

    /// <summary>Numbers are equal when their whole parts are, others when their texts are.</summary>
    public Expression Is(Expression other) => new("==", this, other);
}
