namespace Pellorin.Buildings;

/// <summary>The warehouse.</summary>
public sealed class Storage : Building
{
    /// <summary>How many items it has room for.</summary>
    public int capacity => GetVariable(nameof(capacity)).AsInt;

    public override bool Select(bool holdSelect)
    {
        var isSelected = base.Select(holdSelect);
        if (isSelected && !holdSelect)
            _navigator.Push(Navigator.ScreenType.storage, new(this, null));
        return isSelected;
    }

    /// <summary>The room that it has gained flies up when it is opened: before, nobody can use it.</summary>
    protected override void StateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        var before = _player.storageMaxCapacity;
        base.StateChangeHandler(sender, args);
        if (_player.storageMaxCapacity > before)
            GUIAnimator.Reward(Resource.Type.storage, _player.storageMaxCapacity - before, Transform.Position, 1, is3D: true);
    }
}
