using Pellorin.Engine;

namespace Pellorin.PlatformServices;

public static class SentryLogger
{
    public static void Init(SceneObject owner, string appVersion)
    {
    }

    public static void SetPlayer(long playerId, string playerName)
    {
    }
}
