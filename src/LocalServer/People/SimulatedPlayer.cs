namespace Pellorin.LocalServer;

/// <summary>A simulated player, as described in the game's content.</summary>
/// <param name="Xp">The player's experience in a new world. It grows with time.</param>
/// <param name="City">The name of the city that visitors see, which is a folder in the game's content.</param>
/// <param name="Tribe">The name of the tribe in which the simulated player starts, or "-" for none.</param>
public sealed record SimulatedPlayer(int Id, string Name, int Xp, int Likes, string City, string Tribe, Tribe.TribeRole Role)
{
    /// <summary>The number of days after which the player gains experience only half as fast as at first.</summary>
    const double HalfSpeedAfter = 30;

    /// <summary>Returns the player's experience after the given time, counted from <see cref="WorldData.Begin"/>.</summary>
    /// <remarks>
    /// At first, a simulated player reaches a new level after four days to four weeks. There are three speeds, so that the players overtake
    /// each other. Real players are faster, even with one short visit a day, so they can reach every rank.
    /// </remarks>
    public int GetXp(TimeSpan time) =>
        Xp + (int)(Math.Sqrt(Xp) * (1 + Id % 3) * HalfSpeedAfter * Math.Log(1 + time.TotalDays / HalfSpeedAfter));
}
