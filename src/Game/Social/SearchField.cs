namespace Pellorin.Social;

/// <summary>
/// A text to search for. Its writing also ends with a click on what was found, which must stay: so it searches with Enter, and
/// else only for another text than the last.
/// </summary>
public sealed class SearchField : TextInput
{
    string last = "";

    public SearchField()
    {
        MaxLength = 40;
        Ended += text =>
        {
            if (!IsActive || text == last && !App.Input.KeysDown.Contains(Key.Enter))
                return;
            last = text;
            Searched.Raise(listener => listener(text));
        };
    }

    public event Action<string>? Searched;

    public void Clear() => Text = last = "";
}
