namespace Pellorin.Buildings;

/// <summary>The warehouse of the city, which stores the player's goods.</summary>
public sealed class Storage : Building
{
    public int capacity => GetVariable(nameof(capacity)).AsInt;

    /// <summary>The capacity that the warehouse gains with its next level.</summary>
    public int nextLevelAddedCapacity
    {
        get
        {
            var now = capacity;
            // The game rules read the level from this object, so it has the next level while they calculate the capacity.
            level++;
            try
            {
                return capacity - now;
            }
            finally
            {
                level--;
            }
        }
    }

    public override bool Select(bool holdSelect)
    {
        var isSelected = base.Select(holdSelect);
        if (isSelected && !holdSelect)
            _navigator.Push(Navigator.ScreenType.storage, new(this, null));
        return isSelected;
    }

    /// <summary>Shows how much capacity the warehouse has gained, when the player opens the warehouse after an upgrade.</summary>
    /// <remarks>The new capacity cannot be used before that.</remarks>
    protected override void StateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        var before = _player.storageMaxCapacity;
        base.StateChangeHandler(sender, args);
        if (_player.storageMaxCapacity > before)
            GUIAnimator.Reward(Resource.Type.storage, _player.storageMaxCapacity - before, Transform.Position, 1, is3D: true);
    }
}
