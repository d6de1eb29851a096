/*
 * Cuts the source of game rules into tokens for the parser and stays one token ahead of it. The
 * constructor already reads the first token, so Token is set from the start; Consume hands it out
 * and lets Read fetch the next. Read skips white space, chooses a reader by the first character,
 * and leaves _pos just behind the new token. Text that fits no pattern becomes an Unknown token,
 * which no grammar rule accepts, while an unclosed quote throws at once.
 */
namespace Pellorin.Scripting;

public partial class ScriptCompiler
{
    /// <summary>Splits the source code of game rules into tokens, one at a time.</summary>
    /// <remarks>The language has no comments.</remarks>
    sealed class Tokenizer
    {
        /// <summary>
        /// The whole word must match, including its case: "if" is a keyword, but "If" and "if.x"
        /// are identifiers.
        /// </summary>
        static readonly HashSet<string> Keywords =
        [
            "assert", "check", "const", "elif", "else", "event", "foreach",
            "formula", "if", "in", "instance", "model", "return", "set",
        ];

        readonly string _content;
        int _pos;
        int _line = 1;

        public Token Token { get; private set; }

        public Tokenizer(string content)
        {
            _content = content + "\n";
            Token = Read();
        }

        /// <summary>Returns the current token and moves to the next one.</summary>
        public Token Consume()
        {
            var token = Token;
            Token = Read();
            return token;
        }

        /// <summary>Whether the given character comes next after the current token, apart from spaces.</summary>
        public bool IsFollowedBy(char sign) => _content.AsSpan(_pos).TrimStart().StartsWith([sign]);

        /// <summary>
        /// The '\0' past the end is neither space, letter, digit nor sign, so the loops below stop
        /// there without a bounds check.
        /// </summary>
        char Next => _pos < _content.Length ? _content[_pos] : '\0';

        Token Read()
        {
            for (; char.IsWhiteSpace(Next); _pos++)
                if (Next == '\n')
                    _line++;
            // The position no longer changes here, so further calls keep returning EndOfStream.
            if (_pos == _content.Length)
                return new Token(TokenType.EndOfStream, default, _line);
            if (isIdentifierStart(Next))
                return ReadWord();
            if (char.IsAsciiDigit(Next))
                return ReadNumber();
            if (Next == '"')
                return ReadString();

            // Moving on first makes Next the second character, which the case for "||" and "&&"
            // compares. A single "|" or "&" becomes Unknown.
            var start = _pos++;
            var type = _content[start] switch
            {
                '(' => TokenType.LeftPar,
                ')' => TokenType.RightPar,
                '{' => TokenType.LeftBrace,
                '}' => TokenType.RightBrace,
                '[' => TokenType.LeftBracket,
                ']' => TokenType.RightBracket,
                ':' => TokenType.Colon,
                ';' => TokenType.SemiColon,
                ',' => TokenType.Comma,
                '+' or '-' or '*' or '/' or '^' or '<' or '>' or '=' => TokenType.Op,
                '|' or '&' when Next == _content[start] => TokenType.Op,
                _ => TokenType.Unknown,
            };
            if (type != TokenType.Op)
                return new Token(type, default, _line);
            // Adds the second character of signs such as "<=", "+=" or "||". In "a=-1", "=" and
            // "-" remain two tokens.
            if (Next == '=' || _content[start] is '|' or '&')
                _pos++;
            return Take(start, type);
        }

        Token ReadWord()
        {
            // Digits are not part of a name, so "wall2" gives the identifier "wall" and then the
            // number 2.
            var start = _pos;
            // A "]" without a "[" in the same name does not belong to the name, but ends the surrounding list.
            for (var open = 0; isIdentifier(Next) && (Next != ']' || open > 0); _pos++)
                open += Next switch { '[' => 1, ']' => -1, _ => 0 };
            return Take(start, isKeyword(_content[start.._pos]) ? TokenType.Keyword : TokenType.Identifier);
        }

        Token ReadNumber()
        {
            var start = _pos;
            var type = TokenType.Int;
            SkipDigits();
            if (Next == '.')
            {
                type = TokenType.Float;
                _pos++;
                SkipDigits();
            }
            if (Next is 'e' or 'E')
            {
                _pos++;
                if (Next is '+' or '-')
                    _pos++;
                // An exponent needs digits: "1.5e3" and "2e-4" are floats, but "1e" is Unknown.
                // Digits after the point are optional, as in "12.".
                type = SkipDigits() ? TokenType.Float : TokenType.Unknown;
            }
            return Take(start, type);
        }

        Token ReadString()
        {
            var start = _pos + 1;
            // There are no escape sequences: the next quote ends the text, which is stored without
            // its quotes.
            var end = _content.IndexOf('"', start);
            if (end < 0)
                throw SyntaxError("Missing closing quote", _line);
            _pos = end + 1;
            return new Token(TokenType.String, new Variant(_content[start..end]), _line);
        }

        Token Take(int start, TokenType type) => new(type, new Variant(_content[start.._pos]), _line);

        bool SkipDigits()
        {
            var start = _pos;
            while (char.IsAsciiDigit(Next))
                _pos++;
            return _pos > start;
        }

        static bool isIdentifierStart(char character) => char.IsLetter(character) || character is '_' or '@';

        static bool isIdentifier(char character) => isIdentifierStart(character) || character is '.' or '[' or ']';

        static bool isKeyword(string word) => Keywords.Contains(word);
    }
}
