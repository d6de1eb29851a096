using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Displays the body of a building, with a skin for each level and an idle animation.</summary>
/// <remarks>The body pulses while the player places the building. An animal home shows a special animation after an upgrade.</remarks>
public class BodyDecorator : BuildingDecorator
{
    const float DarkeningSeconds = 3;

    /// <summary>The light on an animal home while it grows.</summary>
    /// <remarks>The home stays visible in this light. In black, it would look as if its drawing were missing.</remarks>
    static readonly Color dusk = Color.Parse("#8a8ae4");

    /// <summary>Whether an animal home is playing its animation after an upgrade.</summary>
    /// <remarks>Until the animation ends, state changes of the building must not stop it.</remarks>
    bool isInLevelupAnimation;

    /// <summary>Whether the building is an animal home that was upgraded at least once.</summary>
    bool IsUpgradedAnimalHome => building is { assetRules.isAnimal: true, level: > 1 };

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
        if (!IsUpgradedAnimalHome || building!.state == State.normal)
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
            if (IsUpgradedAnimalHome)
                StartLevelupAnimation();
            else
                ChangeSkin($"level-{building!.level}");
        ResetAnimation();
    }

    protected override void Building_OnEditModeFloorChange(BuildingEvent.EditModeFloorEventArgs args)
    {
        // The base method stops the animation after an upgrade. An animal home would then stay dark, and keep the look of its old level.
        if (isInLevelupAnimation)
            SetSkeletonAlpha(GetProperSkeletonAlphaBasedOnState(building!.state, args.editModeFloor));
        else
            base.Building_OnEditModeFloorChange(args);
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

    /// <summary>Plays the animation that shows the upgrade of an animal home.</summary>
    /// <remarks>The home turns dark among sparks, then becomes bright again with its new appearance.</remarks>
    void StartLevelupAnimation()
    {
        isInLevelupAnimation = true;
        if (!_cameraPan.isPlayerDragging) // Moving the camera during a drag would shift other buildings under the player's pointer.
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
            skeleton.Color = Color.Mix(dusk, Color.White, light).WithAlpha(skeleton.Color.A);
    }
}
