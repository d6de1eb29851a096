namespace Pellorin.Scripting.Syntax;

// This part of the class makes it possible to write rules in C#, such as Var("@price") * 2 + 1. For powers, use Rules.Power: an operator
// "^" would have a lower precedence in C# than in the rules.
public partial class Expression
{
    public static implicit operator Expression(int number) => new Constant { IntValue = number };

    /// <summary>Converts a number to an expression of the game rules, which round such constants to single precision.</summary>
    public static implicit operator Expression(double number) => new Constant { FloatValue = number };

    public static implicit operator Expression(string text) => new Constant { StringValue = text };

    /// <summary>Converts a boolean to an expression of the game rules, which represent it as the text "true" or "false".</summary>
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

    /// <summary>Creates an expression of the game rules that is true if both operands are true.</summary>
    /// <remarks>The rules always evaluate both operands.</remarks>
    public static Expression operator &(Expression left, Expression right) => new("&&", left, right);

    public static Expression operator |(Expression left, Expression right) => new("||", left, right);

    /// <summary>Creates an expression of the game rules from an operator, such as "+", and its operands.</summary>
    /// <param name="right">The right operand. For operators with a single operand, pass an empty expression.</param>
    public Expression(string op, Expression left, Expression right) : this() =>
        Expression_ = new BinaryExpression(op, left, right);

    /// <summary>Creates an expression of the game rules that is true if both values are equal.</summary>
    /// <remarks>Numbers are equal if their integer parts are equal, and other values if their texts are equal.</remarks>
    public Expression Is(Expression other) => new("==", this, other);
}
