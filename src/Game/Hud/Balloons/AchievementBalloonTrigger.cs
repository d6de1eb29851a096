namespace Pellorin.Hud;

/// <summary>Shows a balloon with a gem above the hall of fame while the player can collect a reward for an achievement there.</summary>
public sealed class AchievementBalloonTrigger(MapElement owner) : FactoryBalloonTrigger(owner)
{
    AchievementSetter? achievementSetter;

    protected override bool needsBalloon => achievementSetter is { hasCollectableReward: true } && !Building.EDIT_MODE;

    protected override Task OnCreated()
    {
        if (AchievementLoader.instance is not { } loader)
            return base.OnCreated();
        // In a new city, the achievements are loaded before the hall of fame exists, so the event for them has already been raised.
        if (loader.achievementSetter is { } setter)
            Instance_OnAchievementSetterStart(loader, setter);
        else
            loader.OnAchievementSetterStart += Instance_OnAchievementSetterStart;
        return base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        AchievementLoader.instance?.OnAchievementSetterStart -= Instance_OnAchievementSetterStart;
        achievementSetter?.OnAchievementUpdate -= AchievementSetter_AchievementUpdateHandler;
        base.OnDestroyed();
    }

    /// <summary>
    /// Does nothing when the player selects the hall of fame, because its balloon depends only on the rewards that the player can collect.
    /// </summary>
    protected override void Factory_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
    }

    void Instance_OnAchievementSetterStart(AchievementLoader sender, AchievementSetter setter)
    {
        sender.OnAchievementSetterStart -= Instance_OnAchievementSetterStart;
        setter.OnAchievementUpdate += AchievementSetter_AchievementUpdateHandler;
        CheckForBalloon(setter);
    }

    void AchievementSetter_AchievementUpdateHandler(AchievementSetter sender, object? data) => CheckForBalloon(sender);

    void CheckForBalloon(AchievementSetter setter)
    {
        achievementSetter = setter;
        if (!needsBalloon)
        {
            DestroyRenderer();
            return;
        }
        thumbnails.Clear();
        thumbnails.Add(Resource.Type.gem);
        InstantiateRenderer();
    }
}
