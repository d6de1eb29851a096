using Pellorin.Engine;

namespace Pellorin.Quests;

/// <summary>Follows what the player achieves.</summary>
public sealed class AchievementSetter
{
    public delegate void AchievementUpdateHandler(AchievementSetter sender, object? data);

    /// <summary>One of them has gone on, or its reward was collected.</summary>
    public event AchievementUpdateHandler? OnAchievementUpdate;

    /// <summary>A step is reached, and its reward not collected yet.</summary>
    public bool hasCollectableReward { get; internal set; }

    public void FireAchievementUpdateEvent(object? data) => OnAchievementUpdate.Raise(handler => handler(this, data));
}
