namespace Pellorin.PlatformServices;

/// <summary>Links that open the game at some place.</summary>
public static class DeepLinkManager
{
    public static void Init()
    {
    }
}
