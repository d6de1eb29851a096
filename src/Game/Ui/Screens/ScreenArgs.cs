namespace Pellorin.Ui;

/// <summary>The arguments with which a screen is opened.</summary>
/// <param name="owner">The map element that the screen is about, such as a building.</param>
/// <param name="payload">Further arguments by name. Values from links are strings.</param>
public sealed record ScreenArgs(MapElement? owner, Dictionary<string, object>? payload)
{
    public ScreenArgs(Dictionary<string, object>? payload) : this(null, payload)
    {
    }

    public ScreenArgs(string applicant) : this(null, null) => this.applicant = applicant;

    /// <summary>The name of the element or situation that opened the screen, such as "CaravansaryScreen".</summary>
    /// <remarks>The store chooses its first tab by this name and reports the name to the analytics.</remarks>
    public string? applicant { get; }
}
