namespace Pellorin.PlatformServices;

/// <summary>Simulates a gaming platform with two user accounts, because a computer has no platform such as Game Center.</summary>
/// <remarks>The server already has a city for the first user, but not for the second.</remarks>
public sealed class SampleSocialPlatform : ISocialPlatform
{
    const string Preference = "sample_platform_user";

    static readonly SocialUser[] people = [new("sample-1", "Yara"), new("sample-2", "Kian")];

    /// <summary>The user who is signed in to the simulated gaming platform, or null.</summary>
    /// <remarks>As with a real platform, nobody is signed in when the game starts, but the last user is remembered.</remarks>
    public SocialUser? LocalUser { get; private set; }

    public async Task<bool> Authenticate(bool mayAsk)
    {
        LocalUser ??= Array.Find(people, person => person.Id == App.Preferences.GetText(Preference)) ?? (mayAsk ? await Ask() : null);
        if (LocalUser != null)
            App.Preferences.SetText(Preference, LocalUser.Id);
        return LocalUser != null;
    }

    public void SignOut()
    {
        LocalUser = null;
        App.Preferences.Remove(Preference);
    }

    /// <summary>Does nothing, because this simulated platform has no list of achievements.</summary>
    public void ReportAchievement(string id, float percent)
    {
    }

    static Task<SocialUser?> Ask()
    {
        var answer = new TaskCompletionSource<SocialUser?>();
        var popup = (BaseConfirmPopup)PopupManager.instance!.Add(PopupManager.PopupType.confirmList2, new Dictionary<string, object>
        {
            ["title"] = "sample_platform_title",
            ["message"] = "sample_platform_message",
            ["buttons"] = people.Select(person => "sample_platform_" + person.Name).ToList(),
            ["payload"] = new Dictionary<string, object>(),
        });
        popup.OnAccept += (_, args) => answer.TrySetResult(people[(int)args.payload!["selectedIndex"]]);
        popup.OnCancel += (_, _) => answer.TrySetResult(null);
        return answer.Task;
    }
}
