namespace Pellorin.Ui;

/// <summary>What a screen is opened with.</summary>
/// <param name="owner">What it is about.</param>
/// <param name="payload">Whatever else it needs. Values that come from links are texts.</param>
public sealed record ScreenArgs(MapElement? owner, Dictionary<string, object>? payload)
{
    public ScreenArgs(Dictionary<string, object>? payload) : this(null, payload)
    {
    }

    public ScreenArgs(string applicant) : this(null, null) => this.applicant = applicant;

    /// <summary>Who asked for the screen.</summary>
    public string? applicant { get; }
}
