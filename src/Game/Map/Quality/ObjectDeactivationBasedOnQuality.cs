namespace Pellorin.Map;

public enum QualityBasedDeactivationMode { ActiveOnHigh, ActiveOnMedium, ActiveOnLow, ActiveOnHighAndMedium, ActiveOnMediumAndLow }

/// <summary>Shows or hides an object depending on the graphics quality, so that slow devices have less to draw.</summary>
public sealed class ObjectDeactivationBasedOnQuality : Component
{
    /// <summary>The object to show or hide.</summary>
    /// <remarks>If it is inactive at first, this component must be on another object, because it would never start there.</remarks>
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
