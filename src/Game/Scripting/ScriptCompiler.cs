/*
 * Turns the source of game rules into a tree by recursive descent. Compile creates a tokenizer for
 * each call and hands it down through static methods, so its position is the only state they
 * share. A method is entered with the first token of its rule still current and leaves the first
 * token behind the rule current. Decisions need just that one token, except in Pair, which also
 * looks at the character after it. Expressions descend from the loosest operator to the tightest,
 * and a mismatch throws a FormatException with the line.
 */
using System.Runtime.CompilerServices;
using Pellorin.Scripting.Syntax;
using KeyValuePair = Pellorin.Scripting.Syntax.KeyValuePair;

namespace Pellorin.Scripting;

/// <summary>Compiles source code of game rules to a syntax tree.</summary>
/// <remarks>
/// Nothing in the game compiles rules, because the server sends the finished tree. Each method parses one rule of the grammar. The first
/// syntax error ends the compilation.
/// </remarks>
public partial class ScriptCompiler
{
    /// <summary>Compiles source code of game rules to a syntax tree.</summary>
    /// <exception cref="FormatException">The code has a syntax error. The message contains the line of the first one.</exception>
    public Script Compile(string content) => Script(new Tokenizer(content));

    /// <summary>
    /// Accepts the four kinds of declarations in any order and number; empty source gives an empty
    /// script. Anything other than a keyword makes Keyword return null and so ends in the default
    /// case.
    /// </summary>
    static Script Script(Tokenizer tokens)
    {
        var script = new Script([], [], [], []);
        while (!tokens.Token.Match(TokenType.EndOfStream))
            switch (Keyword(tokens))
            {
                case "const": script.Constants.Add(Constant(tokens)); break;
                case "formula": script.Formulas.Add(Formula(tokens)); break;
                case "model": script.Models.Add(Model(tokens)); break;
                case "instance": script.Instances.Add(Instance(tokens)); break;
                default: throw Unexpected(tokens);
            }
        return script;
    }

    static Binding Constant(Tokenizer tokens)
    {
        Take(tokens, "const");
        var constant = new Binding(Take(tokens, TokenType.Identifier, "constant name"));
        Take(tokens, TokenType.Op, "equal sign", "=");
        constant.Expression = OrExpr(tokens);
        Take(tokens, TokenType.SemiColon, "semicolon");
        return constant;
    }

    static Formula Formula(Tokenizer tokens) => Formula(tokens, "formula");

    /// <summary>
    /// Parses formulas, checks and events alike, as they differ only in their keyword. Both the
    /// name and the parentheses may be missing, as in "check { ... }"; a missing name is stored as
    /// an empty text.
    /// </summary>
    static Formula Formula(Tokenizer tokens, string keyword)
    {
        Take(tokens, keyword);
        var formula = new Formula(tokens.Token.Match(TokenType.Identifier) ? tokens.Consume().Value.AsString : "", [], []);
        if (tokens.Token.Match(TokenType.LeftPar))
        {
            tokens.Consume();
            formula.Arguments = Arguments(tokens);
            Take(tokens, TokenType.RightPar, "close parenthesis");
        }
        formula.Block = Block(tokens);
        return formula;
    }

    /// <summary>
    /// Expects at least one name, so "()" is an error and a formula without arguments has to omit
    /// the parentheses. The comma is consumed at the start of each later round, so "(a,)" fails for
    /// lack of a name.
    /// </summary>
    static List<string> Arguments(Tokenizer tokens)
    {
        var names = new List<string>();
        do
        {
            if (names.Count > 0)
                tokens.Consume();
            if (!tokens.Token.Match(TokenType.Identifier))
                throw Unexpected(tokens);
            names.Add(tokens.Consume().Value.AsString);
        }
        while (tokens.Token.Match(TokenType.Comma));
        return names;
    }

    static Model Model(Tokenizer tokens)
    {
        Take(tokens, "model");
        var model = new Model(Take(tokens, TokenType.Identifier, "model name"), [], []);
        if (BaseName(tokens) is { } parent)
            model.Parent = parent;
        Take(tokens, TokenType.LeftBrace, "open brace");
        // Ends at the first token that is not a keyword, which must then be the closing brace. A
        // model cannot contain "set"; only instances have attributes.
        while (Keyword(tokens) is { } keyword)
            switch (keyword)
            {
                case "check": model.Checks.Add(Formula(tokens, keyword)); break;
                case "event": model.Events.Add(Formula(tokens, keyword)); break;
                default: throw Unexpected(tokens);
            }
        Take(tokens, TokenType.RightBrace, "close brace");
        return model;
    }

    static Instance Instance(Tokenizer tokens)
    {
        Take(tokens, "instance");
        var instance = new Instance(Take(tokens, TokenType.Identifier, "instance name"), [], [], []);
        if (BaseName(tokens) is { } parent)
            instance.Parent = parent;
        Take(tokens, TokenType.LeftBrace, "open brace");
        while (Keyword(tokens) is { } keyword)
            switch (keyword)
            {
                case "check": instance.Checks.Add(Formula(tokens, keyword)); break;
                case "event": instance.Events.Add(Formula(tokens, keyword)); break;
                case "set": instance.Attributes.Add(Attribute(tokens)); break;
                default: throw Unexpected(tokens);
            }
        Take(tokens, TokenType.RightBrace, "close brace");
        return instance;
    }

    /// <summary>
    /// Returns null without consuming anything if there is no colon. After a colon, the name is
    /// required.
    /// </summary>
    static string? BaseName(Tokenizer tokens)
    {
        if (!tokens.Token.Match(TokenType.Colon))
            return null;
        tokens.Consume();
        return Take(tokens, TokenType.Identifier, "base model name");
    }

    static Binding Attribute(Tokenizer tokens)
    {
        Take(tokens, "set");
        var attribute = new Binding(Take(tokens, TokenType.Identifier, "attribute name"));
        Take(tokens, TokenType.Op, "equal sign", "=");
        // An attribute is either a formula with its own block or a plain expression, and only the
        // matching property is set. Both forms need the semicolon, even after the closing brace of
        // a formula.
        if (tokens.Token.Match(TokenType.Keyword, "formula"))
            attribute.Formula = Formula(tokens);
        else
            attribute.Expression = OrExpr(tokens);
        Take(tokens, TokenType.SemiColon, "semicolon");
        return attribute;
    }

    static List<Statement> Block(Tokenizer tokens)
    {
        Take(tokens, TokenType.LeftBrace, "open brace");
        var statements = Statements(tokens);
        Take(tokens, TokenType.RightBrace, "close brace");
        return statements;
    }

    /// <summary>
    /// Returns at the first token that cannot start a statement and leaves it to the caller. Block
    /// then demands the closing brace, so a stray "else" is reported as a missing close brace.
    /// </summary>
    static List<Statement> Statements(Tokenizer tokens)
    {
        var statements = new List<Statement>();
        while (true)
            if (tokens.Token.Match(TokenType.Identifier))
                statements.Add(new Statement { Assignment = AssignStmt(tokens) });
            else
                switch (Keyword(tokens))
                {
                    case "assert": statements.Add(new Statement { Assertion = AssertStmt(tokens) }); break;
                    case "if": statements.Add(new Statement { IfStatement = IfStmt(tokens) }); break;
                    case "foreach": statements.Add(new Statement { ForeachStatement = ForeachStmt(tokens) }); break;
                    case "return": statements.Add(new Statement { ReturnStatement = ReturnStmt(tokens) }); break;
                    default: return statements;
                }
    }

    static AssignStatement AssignStmt(Tokenizer tokens)
    {
        var name = Take(tokens, TokenType.Identifier, "identifier");
        if (!IsOp(tokens, "=", "+=", "-=", "*=", "/=", "^="))
            throw Error(tokens, "Missing assignment operator");
        // Arguments are evaluated from left to right, so the operator is consumed before the
        // expression behind it is parsed. The expression methods below rely on the same order.
        var assignment = new AssignStatement(tokens.Consume().Value.AsString, name, OrExpr(tokens));
        Take(tokens, TokenType.SemiColon, "semicolon");
        return assignment;
    }

    static Expression AssertStmt(Tokenizer tokens) => ExpressionAfter(tokens, "assert");

    static Expression ReturnStmt(Tokenizer tokens) => ExpressionAfter(tokens, "return");

    static Expression ExpressionAfter(Tokenizer tokens, string keyword)
    {
        Take(tokens, keyword);
        var expression = OrExpr(tokens);
        Take(tokens, TokenType.SemiColon, "semicolon");
        return expression;
    }

    static IfStatement IfStmt(Tokenizer tokens) => IfStmt(tokens, false);

    /// <summary>
    /// Each "elif" becomes a nested IfStatement. In "if (a) {} elif (b) {} else {}", the inner call
    /// also takes the "else", so the else block belongs to the statement for b and not to the one
    /// for a.
    /// </summary>
    static IfStatement IfStmt(Tokenizer tokens, bool elif)
    {
        // Nested blocks and long "elif" chains recurse through here. If the stack runs low, this
        // throws an InsufficientExecutionStackException, which can be caught, whereas a stack
        // overflow would end the process.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        Take(tokens, elif ? "elif" : "if");
        Take(tokens, TokenType.LeftPar, "open parenthesis");
        var condition = OrExpr(tokens);
        Take(tokens, TokenType.RightPar, "close parenthesis");
        var statement = new IfStatement(condition, Block(tokens));
        if (Keyword(tokens) == "elif")
        {
            statement.ElifStatement = IfStmt(tokens, true);
        }
        else if (Keyword(tokens) == "else")
        {
            tokens.Consume();
            statement.ElseBlock = Block(tokens);
        }
        return statement;
    }

    static ForeachStatement ForeachStmt(Tokenizer tokens)
    {
        Take(tokens, "foreach");
        Take(tokens, TokenType.LeftPar, "open parenthesis");
        var variable = Take(tokens, TokenType.Identifier, "foreach variable");
        Take(tokens, "in");
        var scope = OrExpr(tokens);
        Take(tokens, TokenType.RightPar, "close parenthesis");
        return new ForeachStatement(variable, scope, Block(tokens));
    }

    /// <summary>
    /// Entry point for complete expressions. Parentheses and lists come back here for their
    /// content, so the stack check also covers their nesting.
    /// </summary>
    static Expression OrExpr(Tokenizer tokens)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        return LeftToRight(tokens, AndExpr, "||");
    }

    static Expression AndExpr(Tokenizer tokens) => LeftToRight(tokens, CondExpr, "&&");

    static Expression CondExpr(Tokenizer tokens)
    {
        var left = AddExpr(tokens);
        // Allows one comparison per level: in "a < b < c", the second "<" is left over and the
        // caller reports an error. Parentheses make it possible, as in "(a < b) == c".
        return IsOp(tokens, "<", ">", "<=", ">=", "==")
            ? new Expression(tokens.Consume().Value.AsString, left, AddExpr(tokens))
            : left;
    }

    static Expression AddExpr(Tokenizer tokens) => LeftToRight(tokens, MulExpr, "+", "-");

    static Expression MulExpr(Tokenizer tokens) => LeftToRight(tokens, PowerExpr, "*", "/");

    static Expression PowerExpr(Tokenizer tokens)
    {
        var left = Term(tokens);
        // Recursing on the right side groups from the right: "2^3^2" becomes 2^(3^2).
        return IsOp(tokens, "^") ? new Expression(tokens.Consume().Value.AsString, left, PowerExpr(tokens)) : left;
    }

    /// <summary>
    /// Parses a chain of operators of equal rank and groups it from the left: "8-3-2" becomes
    /// (8-3)-2. The operand method handles the tighter operators first, so in "1+2*3" the right
    /// side of "+" is already the product.
    /// </summary>
    static Expression LeftToRight(Tokenizer tokens, Func<Tokenizer, Expression> operand, params string[] operators)
    {
        var left = operand(tokens);
        while (IsOp(tokens, operators))
            left = new Expression(tokens.Consume().Value.AsString, left, operand(tokens));
        return left;
    }

    /// <summary>
    /// Parentheses leave no node of their own in the tree; they only affect how the operators
    /// around them are grouped.
    /// </summary>
    static Expression Term(Tokenizer tokens)
    {
        if (!tokens.Token.Match(TokenType.LeftPar))
            return ConstExpr(tokens);
        tokens.Consume();
        var inner = OrExpr(tokens);
        Take(tokens, TokenType.RightPar, "close parenthesis");
        return inner;
    }

    /// <summary>
    /// Identifiers are stored by name and not looked up, so an undefined name is no error here.
    /// There is no sign before a value: "-5" fails because an operator cannot start a term.
    /// </summary>
    static Constant ConstExpr(Tokenizer tokens) => tokens.Token.Type switch
    {
        TokenType.Int => new Constant { IntValue = tokens.Consume().Value.AsInt },
        TokenType.Float => new Constant { FloatValue = tokens.Consume().Value.AsFloat },
        TokenType.String => new Constant { StringValue = tokens.Consume().Value.AsString },
        TokenType.Identifier => new Constant { Identifier = tokens.Consume().Value.AsString },
        TokenType.LeftBracket => new Constant { ArrayValue = ListExpr(tokens) },
        _ => throw Unexpected(tokens),
    };

    /// <summary>
    /// Accepts the empty list "[]", but no comma before the closing bracket, because each comma
    /// must be followed by another pair.
    /// </summary>
    static AssocArray ListExpr(Tokenizer tokens)
    {
        Take(tokens, TokenType.LeftBracket, "open bracket");
        var list = new AssocArray([]);
        if (!tokens.Token.Match(TokenType.RightBracket))
        {
            list.Pairs.Add(Pair(tokens));
            while (tokens.Token.Match(TokenType.Comma))
            {
                tokens.Consume();
                list.Pairs.Add(Pair(tokens));
            }
        }
        Take(tokens, TokenType.RightBracket, "close bracket");
        return list;
    }

    static KeyValuePair Pair(Tokenizer tokens)
    {
        // An identifier can be a key, as in "wood: 5", or start an expression, as in "wood * 5".
        // Only the colon tells them apart, so it is checked before anything is consumed. Entries
        // with and without keys can be mixed in one list.
        if (!tokens.Token.Match(TokenType.Identifier) || !tokens.IsFollowedBy(':'))
            return new KeyValuePair(OrExpr(tokens));
        var key = tokens.Consume().Value.AsString;
        // This is the colon that IsFollowedBy has found.
        tokens.Consume();
        return new KeyValuePair(OrExpr(tokens)) { Key = key };
    }

    /// <summary>
    /// Only looks at the token and does not consume it, so callers can choose a method that then
    /// takes the keyword itself.
    /// </summary>
    static string? Keyword(Tokenizer tokens) => tokens.Token.Match(TokenType.Keyword) ? tokens.Token.Value.AsString : null;

    static bool IsOp(Tokenizer tokens, params string[] operators) =>
        tokens.Token.Match(TokenType.Op) && operators.Contains(tokens.Token.Value.AsString);

    static void Take(Tokenizer tokens, string keyword) => Take(tokens, TokenType.Keyword, $"{keyword} keyword", keyword);

    /// <summary>
    /// Consumes the current token if it fits and throws otherwise. Without a text, any token of the
    /// type will do. Signs such as braces carry no value and give an empty text.
    /// </summary>
    static string Take(Tokenizer tokens, TokenType type, string what, string? text = null)
    {
        if (!tokens.Token.Match(type, text))
            throw Error(tokens, $"Missing {what}");
        var value = tokens.Consume().Value;
        return value.HasValue ? value.AsString : "";
    }

    static FormatException Unexpected(Tokenizer tokens) => Error(tokens, $"Unexpected {tokens.Token}");

    static FormatException Error(Tokenizer tokens, string message) => SyntaxError(message, tokens.Token.Line);

    static FormatException SyntaxError(string message, int line) => new($"{message} at line {line}");
}
