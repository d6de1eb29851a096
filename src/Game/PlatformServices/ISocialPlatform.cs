namespace Pellorin.PlatformServices;

/// <summary>Somebody's account with the platform, such as Game Center.</summary>
/// <param name="Avatar">The address of a picture.</param>
public sealed record SocialUser(string Id, string Name, string? Avatar = null, IReadOnlyList<string>? Friends = null);

/// <summary>The platform's accounts, which know a person on all devices.</summary>
public interface ISocialPlatform
{
    /// <summary>Who is signed in on this device.</summary>
    SocialUser? LocalUser { get; }

    /// <param name="mayAsk">Whether the person may be asked who it is.</param>
    /// <returns>Whether somebody is signed in now.</returns>
    Task<bool> Authenticate(bool mayAsk);

    void SignOut();

    /// <summary>Shows in the platform's own list how far somebody is.</summary>
    void ReportAchievement(string id, float percent);
}
