namespace Pellorin.LocalServer;

/// <summary>A simulated player, as described in the game's content.</summary>
/// <param name="City">The name of the city that visitors see, which is a folder in the game's content.</param>
/// <param name="Tribe">The name of the tribe in which the simulated player starts, or "-" for none.</param>
public sealed record SimulatedPlayer(int Id, string Name, int Level, int Xp, int Likes, string City, string Tribe, Tribe.TribeRole Role);
