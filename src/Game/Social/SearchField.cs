namespace Pellorin.Social;

/// <summary>A text field that starts a search when the player presses the Enter key or clicks beside the field.</summary>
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
        Entered += Focus; // Keep the focus, so that the player can immediately change the text after a search.
    }

    /// <summary>Raised with the text to search for.</summary>
    public event Action<string>? Searched;

    static bool IsOverButton => App.Ui.ObjectAt(App.Input.Pointer)?.GetInParents<IPointerClick>() != null;

    public void Clear() => Text = last = "";
}
