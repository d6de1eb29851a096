using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>
/// Shows arrows around a building that the player has lifted. If something is in the way, also shows which tiles below the building are
/// free. All buildings share one set of arrows.
/// </summary>
public sealed class ArrowDecorator : BuildingDecorator
{
    /// <summary>The number of tile cells in each row and column of the arrows' drawing.</summary>
    const int Cells = 5;

    /// <summary>
    /// The colours of free and blocked tiles. One is light and the other dark, so that colour-blind players can tell them apart.
    /// </summary>
    static readonly Color free = Color.Parse("#5cff9299"), blocked = Color.Parse("#d9173fb0");

    protected override void OnStarted()
    {
        if (owner.assetRules is not { movable: true })
            return;
        AddOwnerListeners();
        if (owner.isStationary)
            Select(building!.selected, isLong: true);
    }

    protected override void Select(bool isSelected, bool isLong)
    {
        InstantiatePrefab();
        if (skeletonAnimation == null)
            return;
        skeletonAnimation.SceneObject.Active = isSelected && isLong;
        if (!skeletonAnimation.SceneObject.Active)
            return;
        SceneObject.Add(skeletonAnimation.SceneObject);
        skeletonAnimation.SetAnimation($"show-{Math.Clamp(owner.size.x, 1, Cells)}", false);
        SetGirdSlotsColors([]);
    }

    protected override void Move(Vector3 position, bool isBegin, bool isEnd, List<bool> grids)
    {
        if (isBegin || isEnd)
            return;
        InstantiatePrefab();
        SetGirdSlotsColors(grids.Contains(false) ? grids : []);
        reservedPosition = position;
    }

    // The arrows do not depend on the building's state and appearance, so the following methods do nothing.

    protected override void ChangeState(State newState, State oldState)
    {
    }

    protected override void Building_OnEditModeFloorChange(BuildingEvent.EditModeFloorEventArgs args)
    {
    }

    protected override void Flip()
    {
    }

    protected override void SetSortOrder(bool displaced)
    {
    }

    /// <summary>
    /// Gets the shared arrows, or creates them again if they were destroyed together with the building that showed them last.
    /// </summary>
    void InstantiatePrefab() => skeletonAnimation =
        ResourceManager.InstantiatePrefab("_ArrowsPrefab", ResourceManager.PrefabType.buildings,
            poolable: true)?.Get<FixedSkeletonAnimation>();

    /// <summary>Colours the tile cells below the building as free or blocked, and hides all other cells.</summary>
    /// <param name="grids">For each tile below the building, row by row along x, whether the tile is free.</param>
    void SetGirdSlotsColors(List<bool> grids)
    {
        var (width, depth) = (owner.size.x, owner.size.z);
        foreach (var slot in skeletonAnimation?.Skeleton?.Slots ?? [])
        {
            if (GetCellPosition(slot) is not var (x, z))
                continue;
            x -= (Cells - width) / 2;
            z -= (Cells - depth) / 2;
            var isBelow = x >= 0 && x < width && z >= 0 && z < depth && x + z * width < grids.Count;
            slot.Color = !isBelow ? Color.Clear : grids[x + z * width] ? free : blocked;
        }
    }

    /// <summary>
    /// Returns the column and row of a tile cell from the name of its slot, such as "F0X3Y2". Returns null for the slots of the arrows.
    /// </summary>
    static (int X, int Z)? GetCellPosition(Slot slot) => slot.Name is ['F', _, 'X', var x, 'Y', var z] ? (x - '0', z - '0') : null;
}
