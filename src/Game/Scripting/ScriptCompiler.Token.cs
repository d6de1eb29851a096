namespace Pellorin.Scripting;

public partial class ScriptCompiler
{
    enum TokenType
    {
        Unknown, EndOfStream, Int, Float, String,
        LeftPar, RightPar, LeftBrace, RightBrace, LeftBracket, RightBracket, Colon, SemiColon, Comma,
        Op, Identifier, Keyword,
    }

    /// <summary>A word, number, text or sign in the source code of game rules.</summary>
    /// <param name="Value">The text of the token. Empty for a sign that has its own type, such as a parenthesis.</param>
    /// <param name="Line">The number of the line, from 1.</param>
    sealed record Token(TokenType Type, Variant Value, int Line)
    {
        public bool Match(TokenType type, string? text = null) => Type == type && (text == null || Value.AsString == text);

        public override string ToString() => Value.HasValue ? $"<{Type},'{Value.AsString}'>" : $"<{Type}>";
    }
}
