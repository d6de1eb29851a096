namespace Pellorin.Hud;

/// <summary>Shows a gem over the achievements' building while a reward waits there.</summary>
public sealed class AchievementBalloonTrigger(MapElement owner) : FactoryBalloonTrigger(owner)
{
    AchievementSetter? achievementSetter;

    protected override bool needsBalloon => achievementSetter is { hasCollectableReward: true } && !Building.EDIT_MODE;

    protected override Task OnCreated()
    {
        if (AchievementLoader.instance is not { } loader)
            return base.OnCreated();
        if (loader.achievementSetter is { } setter) // in a new city the building comes later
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

    /// <summary>It follows rewards, and no touches.</summary>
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
