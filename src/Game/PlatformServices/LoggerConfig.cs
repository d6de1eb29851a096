/*
 * Provides an Init method with an empty body, so calling it changes nothing.
 */
namespace Pellorin.PlatformServices;

public static class LoggerConfig
{
    public static void Init()
    {
    }
}
