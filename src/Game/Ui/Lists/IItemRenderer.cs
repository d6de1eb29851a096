namespace Pellorin.Ui;

/// <summary>Displays a data item in a list, and can be reused to display another item.</summary>
public interface IItemRenderer
{
    void SetData(object data);

    /// <summary>Stops everything that belongs to the displayed item, such as event subscriptions, countdowns and animations.</summary>
    void OnDestroyed();
}
