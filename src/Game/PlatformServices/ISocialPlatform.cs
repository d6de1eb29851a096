namespace Pellorin.PlatformServices;

/// <summary>A platform account: a user's account at a gaming platform, such as Game Center.</summary>
/// <param name="Avatar">The URL of the user's picture.</param>
public sealed record SocialUser(string Id, string Name, string? Avatar = null, IReadOnlyList<string>? Friends = null);

/// <summary>A gaming platform with user accounts, such as Game Center, which recognizes a player on all devices.</summary>
public interface ISocialPlatform
{
    /// <summary>The user who is signed in to the gaming platform on this device, or null.</summary>
    SocialUser? LocalUser { get; }

    /// <summary>
    /// Signs the user in to the gaming platform, with a log-in dialog only if <paramref name="mayAsk"/> is true. Returns whether a user is
    /// signed in.
    /// </summary>
    Task<bool> Authenticate(bool mayAsk);

    void SignOut();

    /// <summary>Reports to the gaming platform what percentage of an achievement the player has completed.</summary>
    /// <remarks>The platform shows the achievement in its own list.</remarks>
    void ReportAchievement(string id, float percent);
}
