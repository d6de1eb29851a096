using static Pellorin.Map.MapElement.Type;

namespace Pellorin.Map;

/// <summary>Displays a creature that walks through the city, from the front or from behind.</summary>
/// <remarks>Where there is no land, the creature floats in a soap bubble.</remarks>
public sealed class CharacterDecorator : MapElementDecorator, IFrameHook
{
    const string Floating = "floating";

    /// <summary>The decorations that are low enough for creatures to walk on.</summary>
    static readonly HashSet<MapElement.Type> lowBlocks =
    [
        singleBlock, legoRed0, legoRed1, legoOrange0, legoOrange1, legoYellow0, legoYellow1, legoGreen0, legoGreen1, legoBlue0, legoBlue1,
        legoPurple0, legoPurple1,
    ];

    public required FixedSkeletonAnimation shadow { get; init; }

    public required FixedSkeletonAnimation bubble { get; init; }

    bool isFloating;

    Character character => (Character)owner;

    protected override void OnStarted()
    {
        base.OnStarted();
        bubble.SetAnimation(Floating + "-front", true);
        bubble.Transform.LocalScale = Vector3.Zero;
        if (character.charState == Character.CharState.appearing)
            skeletonAnimation?.SetAnimation("portal", false);
    }

    public override void Refresh()
    {
        if (skeletonAnimation != null)
            skeletonAnimation.Data = ResourceManager.GetSkeleton("char-" + owner.typeString, ResourceManager.SkeletonType.map);
        base.Refresh();
    }

    /// <summary>Updates the creature's drawing order, and shows either its shadow or its soap bubble.</summary>
    /// <remarks>The drawing order lets the creature pass behind and in front of buildings.</remarks>
    public void OnFrame()
    {
        SetSortOrder(displaced: false);
        var (state, isOverSpace) = (character.charState, character.mover.isOverSpace);
        shadow.IsShown = state != Character.CharState.flying && !isOverSpace;
        // A creature that is still appearing does not float yet.
        if (isFloating == (isOverSpace && state is not (Character.CharState.appearing or Character.CharState.flying)))
            return;
        isFloating = !isFloating;
        App.Tweens.Scale(bubble.SceneObject, isFloating ? Vector3.One : Vector3.Zero, 0.25f, isFloating ? Ease.OutBack : Ease.InBack);
    }

    protected override void AddOwnerListeners()
    {
        base.AddOwnerListeners();
        character.CharStateChange += Character_CharStateChangeHandler;
        if (character.mover is { } mover)
            mover.ChangeSituation += Mover_ChangeSituationHandler;
    }

    protected override void RemoveOwnerListeners()
    {
        base.RemoveOwnerListeners();
        character.CharStateChange -= Character_CharStateChangeHandler;
        if (character.mover is { } mover)
            mover.ChangeSituation -= Mover_ChangeSituationHandler;
    }

    protected override void SetSortOrder(bool displaced)
    {
        var order = Diagonal + 3;
        var below = _tileManager2.GetTile(Transform.Position)?.mapElement;
        if (below is { isStationary: false, isLand: false, type: not plantProducer, assetRules: not { isFloor: true } } house)
        {
            var place = house.Transform.Position;
            // The creature must be drawn behind a building. Otherwise it would seem to walk through the wall. But it walks on top of low
            // blocks, so the neighboring blocks must not cover its feet.
            order = lowBlocks.Contains(house.type) ? order + 4 : Math.Min(order, (int)((place.X - place.Z) * 16) - 3);
        }
        SetSortOrder(character.charState == Character.CharState.flying ? SortingLayer.Displaced : SortingLayer.Map, order);
        // The creature may stand up to one unit, which is 16 steps, nearer than the middle of the element below it.
        shadow.Order = below?.assetRules is { aboveCharacterShadow: true } ? Diagonal - 17 : order - 1;
        bubble.Order = order + 1;
    }

    void Character_CharStateChangeHandler(Character sender, BuildingEvent.CharStateArgs args)
    {
        if (args.newState != Character.CharState.flying)
            return;
        character.mover.ChangeSituation -= Mover_ChangeSituationHandler;
        skeletonAnimation?.SetAnimation("flying-front", true);
    }

    void Mover_ChangeSituationHandler(CharacterMover sender, BuildingEvent.CharMoveArgs args)
    {
        if (skeletonAnimation?.Skeleton is not { } skeleton)
            return;
        var isBack = args.direction is CharacterMover.Directions.back_left or CharacterMover.Directions.back_right;
        skeleton.ScaleX = args.direction is CharacterMover.Directions.front_right or CharacterMover.Directions.back_right ? -1 : 1;
        var floats = args.movement == CharacterMover.MoveState.flying;
        var motion = skeletonAnimation.SetAnimation($"{(floats ? Floating : args.movement)}-{(isBack ? "back" : "front")}", true);
        if (floats && bubble.State?.Current(0) is { } bobbing)
            motion?.TrackTime = bobbing.TrackTime; // The creature must move up and down in step with its bubble.
    }
}
