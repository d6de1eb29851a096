namespace Pellorin.Scripting;

public partial class ScriptCompiler
{
    enum TokenType
    {
        Unknown, EndOfStream, Int, Float, String,
        LeftPar, RightPar, LeftBrace, RightBrace, LeftBracket, RightBracket, Colon, SemiColon, Comma,
        Op, Identifier, Keyword,
    }

    /// <param name="Value">The token's text; no value for signs that need none.</param>
    /// <param name="Line">Counted from 1.</param>
    sealed record Token(TokenType Type, Variant Value, int Line)
    {
        public bool Match(TokenType type, string? text = null) => Type == type && (text == null || Value.AsString == text);

        public override string ToString() => Value.HasValue ? $"<{Type},'{Value.AsString}'>" : $"<{Type}>";
    }
}
