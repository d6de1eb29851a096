using static Pellorin.Buildings.Building;
using static Pellorin.Map.MapElementsCollection;

namespace Pellorin.Map;

/// <summary>Displays a square of land that the player can buy.</summary>
/// <remarks>The land is invisible until the player selects it. After the purchase, it grows together from many small blocks.</remarks>
public sealed class ExtensionDecorator : BuildingDecorator
{
    const int BlocksAtOnce = 7;
    const float SecondsBetween = 0.03f;

    PlatformUnderConsProgressShapeData? underConsShapeData;

    /// <summary>
    /// The blocks of the land that are still invisible, each with a weight that makes it more or less likely to appear next.
    /// </summary>
    readonly OrderedDictionary<Slot, float> hiddenSlots = [];

    /// <summary>The time in seconds in which a block of new land fades in.</summary>
    /// <remarks>It is shorter on slow devices.</remarks>
    static float fadeInDuration => QualityManager.Quality switch { GameQuality.Low => 0, GameQuality.Medium => 0.1f, _ => 0.3f };

    State reservedState = State.none;

    int numberOfSlotsWithPosition => field != 0 ? field : field = Blocks.Count();

    IEnumerable<Slot> Blocks => skeletonAnimation?.Skeleton?.Slots.Where(slot => GetSlotPositionFromName(slot.Name) != null) ?? [];

    protected override void OnStarted()
    {
        AddOwnerListeners();
        SetUnderConsShapeData();
        ChangeState(building!.state, State.none);
        SetSortOrder(displaced: false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        building!.TimeChanged -= Building_TimeChanged;
    }

    protected override void ChangeState(State newState, State oldState)
    {
        if (newState == reservedState)
            return;
        Show(newState is State.opening or State.underConstruction);
        RecalculateHiddenSlotsDistances();
        if (newState == State.underConstruction)
        {
            skeletonAnimation?.SetAnimation("underConstruction", true);
            HideAllBlocks();
            SetCurrentUnderConstructionProgress();
            building!.TimeChanged += Building_TimeChanged;
        }
        else if (newState == State.opening && reservedState == State.underConstruction)
            FinishConstruction();
        reservedState = newState;
    }

    protected override void Select(bool isSelected, bool isLong)
    {
        base.Select(isSelected, isLong);
        if (AppController.MAP_VISIT)
            return;
        Show(isSelected || reservedState != State.normal);
        if (reservedState == State.normal)
            HideAllBlocks();
    }

    protected override void SetSortOrder(bool displaced) => SetSortOrder(SortingLayer.Map, Diagonal - 51);

    void Show(bool isShown)
    {
        if (skeletonAnimation == null)
            return;
        skeletonAnimation.IsShown = isShown;
        if (!isShown || skeletonAnimation.Data != null)
            return;
        // The drawing has many parts, and the player never looks at most of the land for sale. Load it only when it is needed.
        ShowDrawing();
        skeletonAnimation.SetAnimation("idle", true);
    }

    /// <summary>Determines which blocks of newly bought land appear first.</summary>
    /// <remarks>They start next to the player's existing land, so the last gap closes on the far side.</remarks>
    void SetUnderConsShapeData()
    {
        var neighbours = allCorners.Select(corner => _sceneManager.mapElements.CheckForSameGroupNeighbourhood(owner, corner) ? '0' : '1');
        underConsShapeData = _appController.assetsData.GetPlatformUnderConsProgressShapeData(string.Concat(neighbours));
    }

    void RecalculateHiddenSlotsDistances()
    {
        if (hiddenSlots.Count == 0)
            return;
        SetUnderConsShapeData();
        foreach (var slot in hiddenSlots.Keys.ToList())
            hiddenSlots[slot] = WeightOf(slot);
    }

    void HideAllBlocks()
    {
        foreach (var slot in Blocks)
        {
            hiddenSlots.TryAdd(slot, WeightOf(slot));
            slot.Color = slot.Color.WithAlpha(0);
        }
    }

    /// <summary>Immediately shows all blocks of the new land that are finished by now.</summary>
    /// <remarks>The construction may have been in progress when the game started.</remarks>
    void SetCurrentUnderConstructionProgress()
    {
        while (hiddenSlots.Count > 0 && numberOfSlotsWithPosition - hiddenSlots.Count < GetCompletedBlocksCount())
            RollDice(fade: false);
    }

    void Building_TimeChanged(Building sender, BuildingEvent.TimeEventArgs args)
    {
        if (numberOfSlotsWithPosition - hiddenSlots.Count < GetCompletedBlocksCount())
            RollDice(fade: true);
    }

    void FinishConstruction()
    {
        for (var i = 0; i < BlocksAtOnce; i++)
            RollDice(fade: true);
        if (hiddenSlots.Count > 0)
            Delay(FinishConstruction, SecondsBetween);
    }

    int GetCompletedBlocksCount()
    {
        float total = building!.constructionTime;
        return (int)(AddCubicBezierEase((total - building.constructionRemainingTime) / total) * numberOfSlotsWithPosition) + 1;
    }

    /// <summary>Converts the elapsed share of the land's construction time to the share of its blocks that are visible.</summary>
    /// <remarks>Blocks appear fast at the beginning and the end, and slowly in between.</remarks>
    internal static float AddCubicBezierEase(float t) => 3 * t * (1 - t) * (1 - t) * 0.7f + 3 * t * t * (1 - t) * 0.3f + t * t * t;

    /// <summary>
    /// Shows one of the invisible blocks of the new land, chosen at random. The block either fades in or appears at once.
    /// </summary>
    /// <remarks>Blocks with a higher weight are more likely.</remarks>
    void RollDice(bool fade)
    {
        if (hiddenSlots.Count == 0)
            return;
        var rest = Random.Shared.NextSingle() * hiddenSlots.Values.Sum();
        var chosen = hiddenSlots.Keys.Last();
        foreach (var (slot, weight) in hiddenSlots)
        {
            rest -= weight;
            if (rest > 0)
                continue;
            chosen = slot;
            break;
        }
        hiddenSlots.Remove(chosen);
        SetSlotVisibile(chosen, fade);
    }

    void SetSlotVisibile(Slot slot, bool fade)
    {
        if (fade && fadeInDuration > 0)
            App.Tweens.Value(SceneObject, 0, 1, alpha => slot.Color = slot.Color.WithAlpha(alpha), fadeInDuration);
        else
            slot.Color = slot.Color.WithAlpha(1);
    }

    float WeightOf(Slot slot)
    {
        if (underConsShapeData is not { } shape)
            return 1;
        var fromHole = (GetSlotPositionFromName(slot.Name)!.Value - shape.holeCenterPos) / shape.holeShapeDefinerVec;
        return MathF.Pow(fromHole.Length(), shape.oddsPower);
    }

    /// <summary>Returns the position of a land block from the name of its drawing slot, or null if the slot is not a block.</summary>
    /// <remarks>The position consists of the numbers in the name, such as "F0X3Y7".</remarks>
    static Vector3? GetSlotPositionFromName(string name)
    {
        var (f, x, y) = (name.IndexOf('F'), name.IndexOf('X'), name.IndexOf('Y'));
        if (f < 0 || x <= f || y <= x)
            return null;
        return new(float.Parse(name.AsSpan(x + 1, y - x - 1)), float.Parse(name.AsSpan(y + 1)), float.Parse(name.AsSpan(f + 1, x - f - 1)));
    }
}
