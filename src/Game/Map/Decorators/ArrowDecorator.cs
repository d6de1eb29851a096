using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Shows arrows around a building that the player has lifted in order to move it.</summary>
/// <remarks>
/// If something is in the way, also shows which tiles below the building are free. All buildings share one set of arrows.
/// </remarks>
public sealed class ArrowDecorator : BuildingDecorator
{
    /// <summary>The number of rows and columns in the grid that marks the tiles below a lifted building.</summary>
    /// <remarks>The grid is part of the arrows' drawing.</remarks>
    const int Cells = 5;

    /// <summary>The color that marks the free tiles below a lifted building.</summary>
    static readonly Color free = Color.Parse("#5cff9299");

    /// <summary>The color that marks the tiles below a lifted building that are not free.</summary>
    /// <remarks>This color is dark and the one for free tiles is light, so that color-blind players can tell them apart.</remarks>
    static readonly Color blocked = Color.Parse("#d9173fb0");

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

    /// <summary>Gets the arrows that all buildings share, or creates them if they do not exist.</summary>
    /// <remarks>The arrows are destroyed together with the building that showed them last.</remarks>
    void InstantiatePrefab() => skeletonAnimation =
        ResourceManager.InstantiatePrefab("_ArrowsPrefab", ResourceManager.PrefabType.buildings,
            poolable: true)?.Get<FixedSkeletonAnimation>();

    /// <summary>Marks each tile below the lifted building as free or blocked.</summary>
    /// <remarks>Hides all other cells of the arrows' drawing.</remarks>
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
    /// Returns which tile below the lifted building a part of the drawing marks, as column and row, or null if the part is an arrow.
    /// </summary>
    /// <remarks>The name "F0X3Y2", for example, stands for column 3 and row 2.</remarks>
    static (int X, int Z)? GetCellPosition(Slot slot) => slot.Name is ['F', _, 'X', var x, 'Y', var z] ? (x - '0', z - '0') : null;
}
