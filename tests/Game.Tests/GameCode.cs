using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Pellorin;

/// <summary>The compiled assembly of the game.</summary>
static class GameCode
{
    /// <summary>Returns all string literals of the game's code.</summary>
    public static IEnumerable<string> Strings()
    {
        using var file = new PEReader(File.OpenRead(typeof(Localization).Assembly.Location));
        var reader = file.GetMetadataReader();
        for (var handle = reader.GetNextHandle(default(UserStringHandle)); !handle.IsNil; handle = reader.GetNextHandle(handle))
            yield return reader.GetUserString(handle);
    }
}
