namespace Pellorin.PlatformServices;

/// <summary>Sends the log when the server asks for it.</summary>
public static class AutoLogUploader
{
    public static void Init()
    {
    }
}
