namespace Pellorin.LocalServer;

/// <summary>A made-up player, as the content describes him.</summary>
/// <param name="City">A folder of the content's cities.</param>
/// <param name="Tribe">The one that he begins in; "-" for none.</param>
public sealed record Person(int Id, string Name, int Level, int Xp, int Likes, string City, string Tribe, Tribe.TribeRole Role);
