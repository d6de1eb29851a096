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

    /// <summary>Displays a message in the line below a search field. The line is red if the player has not entered a name.</summary>
    public static void Guide(TextLocalization line, string key, params object?[] args)
    {
        line.SetText(true, key, args);
        line.Get<Label>()!.Color = key == "empty_inputfield_error" ? Kit.Alarm : Kit.Ink;
    }

    public void Clear() => Text = last = "";
}
