using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>
/// Shows the body of a building: a skin for each level, and what it does when nothing happens. What is being placed pulses, and an
/// animal that has grown gets a show.
/// </summary>
public class BodyDecorator : BuildingDecorator
{
    const float DarkeningSeconds = 3;

    /// <summary>Until it is light again nothing else changes the colours.</summary>
    bool isInLevelupAnimation;

    /// <summary>An animal that has grown.</summary>
    bool HasGrownUp => building is { assetRules.isAnimal: true, level: > 1 };

    protected bool HasBody => owner.assetRules is { hasBody: true };

    protected override void OnStarted()
    {
        if (!HasBody)
            return;
        base.OnStarted();
        if (owner.isStationary)
            Select(building!.selected, isLong: true);
    }

    public override void Refresh()
    {
        if (!HasGrownUp || building!.state == State.normal)
            UpdateSkelSkinWithLevel();
        base.Refresh();
    }

    protected override void Select(bool isSelected, bool isLong)
    {
        base.Select(isSelected, isLong);
        if (!isSelected)
            return;
        Punch();
        if (building is { state: State.preview, assetRules.movable: true })
            App.Tweens.Value(SceneObject, 0.5f, 1, SetSkeletonAlpha, loop: Loop.PingPong);
    }

    protected override void Move(Vector3 position, bool isBegin, bool isEnd, List<bool> grids)
    {
        base.Move(position, isBegin, isEnd, grids);
        UpdateSkelSkinWithLevel();
    }

    protected override void ChangeState(State newState, State oldState)
    {
        if (newState != State.preview && !isInLevelupAnimation)
        {
            App.Tweens.Stop(SceneObject);
            SetSkeletonAlpha(1);
        }
        base.ChangeState(newState, oldState);
        if (newState == State.opening)
            if (HasGrownUp)
                StartLevelupAnimation();
            else
                ChangeSkin($"level-{building!.level}");
        ResetAnimation();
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

    /// <summary>It goes dark among sparks, and comes to light as what it has become.</summary>
    void StartLevelupAnimation()
    {
        isInLevelupAnimation = true;
        if (!_cameraPan.isHeld) // the finger may be on its way over others
        {
            _cameraPan.Moveto(Transform.Position, Vector2.Zero);
            _cameraPan.Zoomto(1);
        }
        FireParticle("BuildingLevelupParticle");
        App.Tweens.Value(SceneObject, 1, 0, SetSkeletonLight, DarkeningSeconds, onEnd: () =>
        {
            UpdateSkelSkinWithLevel();
            App.Tweens.Value(SceneObject, 0, 1, SetSkeletonLight, onEnd: () => isInLevelupAnimation = false);
        });
    }

    void SetSkeletonLight(float light)
    {
        if (skeletonAnimation?.Skeleton is { } skeleton)
            skeleton.Color = Color.Mix(Kit.Night, Color.White, light).WithAlpha(skeleton.Color.A);
    }
}
