/*
 * Open reads the tribe's id and shows the waiting indicator, and the request starts only when the
 * push transition has completed. A successful response replaces the indicator with the profile,
 * and any other response closes the screen.
 */
using System.Net;

namespace Pellorin.Social;

/// <summary>The screen with the profile of a tribe that a message in the inbox mentions.</summary>
/// <remarks>The payload contains the id of the tribe as "tribeId".</remarks>
public sealed class TribeProfileScreen : BaseScreen
{
    readonly TribeProfileView profile = new();
    readonly SceneObject waitObject = Kit.Waiting();
    string tribeId = "";

    public static SceneObject Build()
    {
        var screen = new TribeProfileScreen();
        return ScreenFrame.Page(screen, new("tribe_profile_view"), screen.waitObject, TribeProfileView.Build(screen.profile));
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        tribeId = payload?.GetValueOrDefault(AppConfig.DEF_TRIBE_ID)?.ToString() ?? "";
        ShowProfile(false);
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        // The screen can be opened for another tribe before the response arrives. If tribe 5 was
        // requested and tribeId is now 8, the response for 5 is dropped.
        var asked = tribeId;
        SocialRequest.Post(AppConfig.DEF_TRIBE_PROFILE_VIEW_BY_ID, result =>
        {
            if (!IsDestroyed && opened && asked == tribeId)
                Show(result);
        }, (AppConfig.DEF_TRIBE_ID, tribeId));
    }

    void Show(NetworkResult result)
    {
        if (result.response != HttpStatusCode.OK)
        {
            Qeltlogger.LogWarning("Tribe profile view api faild " + result.response);
            Close();
            return;
        }
        ShowProfile(true);
        // Passes the undecoded response, which the profile view decodes itself.
        profile.SetData(result.data);
    }

    void ShowProfile(bool isThere) => (waitObject.Active, profile.SceneObject.Active) = (!isThere, isThere);
}
