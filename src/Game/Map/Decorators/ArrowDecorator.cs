using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>
/// Shows that a building is lifted and can be moved and, while something is in its way, which of the tiles below it are free.
/// All buildings share one drawing, which goes to the one that is lifted.
/// </summary>
public sealed class ArrowDecorator : BuildingDecorator
{
    /// <summary>The drawing has so many cells in a row.</summary>
    const int Cells = 5;

    /// <summary>One colour is light and the other dark, so that colour-blind players can tell them apart.</summary>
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

    // the arrows are the same whatever the building looks like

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

    /// <summary>It may have gone with the building that had it last.</summary>
    void InstantiatePrefab() => skeletonAnimation =
        ResourceManager.InstantiatePrefab("_ArrowsPrefab", ResourceManager.PrefabType.buildings, poolable: true)?.Get<FixedSkeletonAnimation>();

    /// <summary>Colours the cells below the building; all others stay unseen.</summary>
    /// <param name="grids">For each tile, x running fastest, whether it is free.</param>
    void SetGirdSlotsColors(List<bool> grids)
    {
        var (width, depth) = (owner.size.x, owner.size.z);
        foreach (var slot in skeletonAnimation?.Skeleton?.Slots ?? [])
        {
            if (PlaceOf(slot) is not var (x, z))
                continue;
            x -= (Cells - width) / 2;
            z -= (Cells - depth) / 2;
            var isBelow = x >= 0 && x < width && z >= 0 && z < depth && x + z * width < grids.Count;
            slot.Color = !isBelow ? Color.Clear : grids[x + z * width] ? free : blocked;
        }
    }

    /// <summary>A cell tells its place in its name, as "F0X3Y2". Null for the arrows.</summary>
    static (int X, int Z)? PlaceOf(Slot slot) => slot.Name is ['F', _, 'X', var x, 'Y', var z] ? (x - '0', z - '0') : null;
}
