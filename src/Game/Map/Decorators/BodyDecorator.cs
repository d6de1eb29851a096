using Pellorin.Buildings;

namespace Pellorin.Map;

/// <summary>Shows the body of a building: a skin for each level, and what it does when nothing happens.</summary>
public class BodyDecorator : BuildingDecorator
{
    protected override void OnStarted()
    {
        base.OnStarted();
        ResetAnimation();
    }

    public override void Refresh()
    {
        UpdateSkelSkinWithLevel();
        base.Refresh();
    }

    protected virtual void UpdateSkelSkinWithLevel()
    {
        if (building is { assetRules: { } rules, level: var level })
            ChangeSkin($"level-{level}{(rules.floatable && IsOnPlatform ? "-shadow" : "")}");
    }

    protected virtual void ResetAnimation()
    {
        if (owner.assetRules is { hasIdleAnimation: true })
            skeletonAnimation?.SetAnimation("idle", true);
    }
}
