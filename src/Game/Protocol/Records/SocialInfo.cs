namespace Pellorin.Protocol;

/// <summary>The player's platform account, such as Google Play or Game Center.</summary>
public partial class SocialInfo : Record
{
    [Required(1)] public partial string Type { get; set; } // "google" or "gamecenter".
    [Required(2)] public partial string Id { get; set; }
    [Required(3)] public partial string Name { get; set; }
    [Optional(4), Secret] public partial string? Email { get; set; }
    [Optional(5)] public partial string? Gender { get; set; }
    [Optional(6), Secret] public partial string? PhotoUrl { get; set; }
    [Optional(7)] public partial List<string>? Friends { get; set; } // The platform's ids of the player's friends.
}
