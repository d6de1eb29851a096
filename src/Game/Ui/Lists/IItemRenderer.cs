namespace Pellorin.Ui;

/// <summary>Shows one data item after the other.</summary>
public interface IItemRenderer
{
    void SetData(object data);

    /// <summary>Lets go of the item: ends subscriptions, countdowns and tweens.</summary>
    void OnDestroyed();
}
