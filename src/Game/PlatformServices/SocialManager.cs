using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.PlatformServices;

/// <summary>Signs the player in with the platform's account.</summary>
public sealed class SocialManager : LoadingStateHandler
{
    public static SocialManager? instance => Single<SocialManager>.Instance;

    public static event Events.SocialHandler? AuthenticationFinished;

    public bool IsAuthenticated => false;

    public void Authenticate(bool saveUser, bool forceConfirm) =>
        AuthenticationFinished.Raise(handler => handler(this, new(Events.SocialEventArgs.ResultType.authenticationFailed, "")));
}
