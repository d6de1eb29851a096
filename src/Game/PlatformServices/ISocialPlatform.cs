namespace Pellorin.PlatformServices;

/// <summary>A user's account with a platform such as Game Center.</summary>
/// <param name="Avatar">The URL of the user's picture.</param>
public sealed record SocialUser(string Id, string Name, string? Avatar = null, IReadOnlyList<string>? Friends = null);

/// <summary>The accounts of a platform such as Game Center, by which a player is recognized on all devices.</summary>
public interface ISocialPlatform
{
    /// <summary>The platform user who is signed in on this device, or null.</summary>
    SocialUser? LocalUser { get; }

    /// <summary>Signs the user of this device in with the platform.</summary>
    /// <param name="mayAsk">Whether the platform may ask the user who is playing.</param>
    /// <returns>Whether a user is signed in.</returns>
    Task<bool> Authenticate(bool mayAsk);

    void SignOut();

    /// <summary>Reports the player's progress with an achievement to the platform, which shows it in its own list.</summary>
    void ReportAchievement(string id, float percent);
}
