namespace Pellorin.Map;

/// <summary>A meteor that flies past the city once.</summary>
/// <remarks>The meteor disappears early if the player taps it.</remarks>
public sealed class AnimatedMapElement : MapElement, IFrameHook
{
    /// <summary>The time in seconds that a meteor with a speed of 1 takes for its whole path.</summary>
    const float SecondsAtSpeedOne = 100;

    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    /// <summary>The area in which the player can tap the meteor.</summary>
    public required CapsuleCollider capsuleCollider { get; init; }

    string sound = "";
    bool isLeaving;

    public void Init(Type type)
    {
        var assets = _appController.assetsData;
        if (assets.GetAnimatedElementsRule(type) is not { possiblePaths.Length: > 0 } rules
            || assets.GetAnimatedElementsPath(rules.possiblePaths[Random.Shared.Next(rules.possiblePaths.Length)]) is not { } path)
        {
            SceneObject.Destroy();
            return;
        }
        (this.type, typeString, sound) = (type, rules.name, rules.selectSFX);
        skeletonAnimation.Data = ResourceManager.GetSkeleton(rules.name, ResourceManager.SkeletonType.map);
        skeletonAnimation.Layer = Enum.Parse<SortingLayer>(rules.sortingLayer);
        skeletonAnimation.SetAnimation("idle", true);
        if (!rules.loop && skeletonAnimation.State is { } state)
            state.Completed += _ => SceneObject.Destroy();
        StartMoving(AnimatedMapElementsManager.CreatePath(At(path.startPosition), At(path.endPosition), steps: 1), rules.speed);
    }

    public override bool Select(bool holdSelect)
    {
        if (isLeaving)
            return false;
        isLeaving = true;
        capsuleCollider.Enabled = false;
        _soundManager.Play(sound, ResourceManager.AudioType.others, 0.5f, stopOtherSounds: false, normalize: true);
        if (skeletonAnimation.State is not { } state)
            return false;
        skeletonAnimation.SetAnimation("leaving", false);
        state.Completed += _ => SceneObject.Destroy();
        return false;
    }

    /// <summary>Disables the touch area of this map element, a meteor, while the meteor flies behind the city's land.</summary>
    public void OnFrame() => capsuleCollider.Enabled =
        !isLeaving && !_sceneManager.IsLand(_tileManager2.GetTilePosition(Transform.Position));

    void StartMoving(List<Vector3> points, float speed)
    {
        Transform.Position = points[0];
        App.Tweens.MoveAlong(SceneObject, points, SecondsAtSpeedOne / speed, onEnd: SceneObject.Destroy);
    }

    static Vector3 At((int x, int z) place) => new(place.x, 0, place.z);
}
