namespace Pellorin.Players;

/// <summary>The player's settings that the server keeps. Unlike other managers it outlives a reload.</summary>
public sealed class ProfileKeyValueManager
{
    public static ProfileKeyValueManager instance { get; } = new();
}
