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
}
