namespace Pellorin.Map;

/// <summary>Shows a creature: how it comes, walks, rests and flies, from the front or from behind.</summary>
public sealed class CharacterDecorator : MapElementDecorator, IFrameHook
{
    public required FixedSkeletonAnimation shadow { get; init; }

    Character character => (Character)owner;

    protected override void OnStarted()
    {
        base.OnStarted();
        if (character.charState == Character.CharState.appearing)
            skeletonAnimation?.SetAnimation("portal", false);
    }

    public override void Refresh()
    {
        if (skeletonAnimation != null)
            skeletonAnimation.Data = ResourceManager.GetSkeleton("char-" + owner.typeString, ResourceManager.SkeletonType.map);
        base.Refresh();
    }

    /// <summary>It goes behind houses and comes out before them.</summary>
    public void OnFrame()
    {
        SetSortOrder(displaced: false);
        shadow.IsShown = character.charState != Character.CharState.flying && character.mover is not { isOverSpace: true };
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
        SetSortOrder(character.charState == Character.CharState.flying ? SortingLayer.Displaced : SortingLayer.Map, Diagonal + 3);
        shadow.Order = Diagonal + 2;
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
        skeletonAnimation.SetAnimation($"{args.movement}-{(isBack ? "back" : "front")}", true);
    }
}
