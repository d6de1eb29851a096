namespace Pellorin.LocalServer;

/// <summary>Something that a made-up player is going to do.</summary>
public partial class Act : Record
{
    /// <summary>When, in seconds.</summary>
    [Required(1)] public partial int Time { get; set; }

    /// <summary>What: a name that <see cref="GameServer.Acts"/> knows.</summary>
    [Required(2)] public partial string Name { get; set; }

    /// <summary>Who, or 0: whoever is next.</summary>
    [Required(3)] public partial int Who { get; set; }

    /// <summary>The id of what it is about: a tribe, a request.</summary>
    [Required(4)] public partial long About { get; set; }

    /// <summary>Each act has another one, so that what people choose by it varies, and yet repeats with the story.</summary>
    [Required(5)] public partial int Number { get; set; }

    [Optional(6)] public partial string? Text { get; set; }
}
