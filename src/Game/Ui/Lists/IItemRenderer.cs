namespace Pellorin.Ui;

/// <summary>Displays a data item, and can be reused for another item.</summary>
public interface IItemRenderer
{
    void SetData(object data);

    /// <summary>Releases the displayed item: ends its event subscriptions, countdowns and animations.</summary>
    void OnDestroyed();
}
