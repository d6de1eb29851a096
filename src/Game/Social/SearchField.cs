namespace Pellorin.Social;

/// <summary>An input field for a search. The search starts with the Enter key, or when the player clicks beside the field.</summary>
/// <remarks>
/// A click on a button or a search result does not start a new search, because the results must not change under the pointer.
/// </remarks>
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
        Entered += Focus; // The player can immediately change the text after a search.
    }

    public event Action<string>? Searched;

    static bool IsOverButton => App.Ui.ObjectAt(App.Input.Pointer)?.GetInParents<IPointerClick>() != null;

    public void Clear() => Text = last = "";
}
