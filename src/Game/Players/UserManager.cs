using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Players;

/// <summary>The account: loads the player at the start of a session, signs new ones up, visits others.</summary>
public sealed class UserManager : LoadingStateHandler
{
    public static UserManager? instance => Single<UserManager>.Instance;
}
