namespace Pellorin.Map;

public enum QualityBasedDeactivationMode { ActiveOnHigh, ActiveOnMedium, ActiveOnLow, ActiveOnHighAndMedium, ActiveOnMediumAndLow }

/// <summary>Spares slow devices what is only pretty.</summary>
public sealed class ObjectDeactivationBasedOnQuality : Component
{
    /// <summary>Not the one that this stands on: it would never hear that it may come back.</summary>
    public required SceneObject controlledObject { get; init; }

    public required QualityBasedDeactivationMode mode { get; init; }

    protected override void OnStarted()
    {
        QualityManager.QualityChanged += QualityUpdated;
        QualityUpdated();
    }

    protected override void OnDestroyed() => QualityManager.QualityChanged -= QualityUpdated;

    void QualityUpdated() => controlledObject.Active = mode switch
    {
        QualityBasedDeactivationMode.ActiveOnHigh => QualityManager.Quality == GameQuality.High,
        QualityBasedDeactivationMode.ActiveOnMedium => QualityManager.Quality == GameQuality.Medium,
        QualityBasedDeactivationMode.ActiveOnLow => QualityManager.Quality == GameQuality.Low,
        QualityBasedDeactivationMode.ActiveOnHighAndMedium => QualityManager.Quality != GameQuality.Low,
        _ => QualityManager.Quality != GameQuality.High,
    };
}
