/*
 * Reads files from the content folder's "Texts" folder on each call, without keeping them in
 * memory.
 */
using Pellorin.Engine;

namespace Pellorin.Core;

/// <summary>Loads what ships with the game.</summary>
public static class ResourceManager
{
    public static byte[]? GetTextAsset(string name)
    {
        var path = Path.Combine(App.Platform.ContentFolder, "Texts", name);
        return File.Exists(path) ? File.ReadAllBytes(path) : null;
    }
}
