using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Quests;

/// <summary>Makes the tracker of the player's achievements when the game begins.</summary>
public sealed class AchievementLoader : LoadingStateHandler
{
    public delegate void AchievementSetterStartHandler(AchievementLoader sender, AchievementSetter setter);

    public static AchievementLoader? instance => Single<AchievementLoader>.Instance;

    /// <summary>Comes once in a session. Who is later asks for <see cref="achievementSetter"/>.</summary>
    public event AchievementSetterStartHandler? OnAchievementSetterStart;

    public AchievementSetter? achievementSetter { get; private set; }

    internal void Start(AchievementSetter setter)
    {
        achievementSetter = setter;
        OnAchievementSetterStart.Raise(handler => handler(this, setter));
    }
}
