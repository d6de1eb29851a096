/*
 * Handles log uploads by keeping each accepted body under a new GUID, which the reply returns in
 * double quotes.
 */
using System.Text;

namespace Pellorin.LocalServer;

/// <summary>Saves the log files that players' games send.</summary>
static class Logs
{
    const int Largest = 10_000_000;

    public static void AddTo(GameServer server)
    {
        server.Paths["v1/upload"] = request =>
        {
            // A body of exactly 10,000,000 bytes still passes; a larger one gets 413 before a key
            // is made or anything is kept.
            if (request.Body.Length > Largest)
                return new(413);
            var key = Guid.NewGuid().ToString();
            server.KeepLog(key, request.Body);
            return new(200, Encoding.UTF8.GetBytes($"\"{key}\""));
        };
    }
}
