namespace Pellorin.Social;

/// <summary>
/// A text to search for: with Enter, or by a touch beside it. A click on what was found, or on anything else, is meant for that, and
/// all of it stays.
/// </summary>
public sealed class SearchField : TextInput
{
    string last = "";

    public SearchField()
    {
        MaxLength = 40;
        Ended += text =>
        {
            if (!IsActive || !App.Input.KeysDown.Contains(Key.Enter) && (text == last || IsOverButton))
                return;
            last = text;
            Searched.Raise(listener => listener(text));
        };
        Entered += Focus; // to change it at once
    }

    public event Action<string>? Searched;

    static bool IsOverButton => App.Ui.ObjectAt(App.Input.Pointer)?.GetInParents<IPointerClick>() != null;

    public void Clear() => Text = last = "";
}
