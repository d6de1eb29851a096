namespace Pellorin.Map;

/// <summary>Something far away: it stays with the camera, the farther it is the more, and hardly grows when one comes nearer.</summary>
public sealed class PlanetDecorator : DravelObject
{
    /// <summary>Its place while the camera is at the world's origin and the zoom is 1.</summary>
    Vector3 initialDistanceWithCam;

    /// <summary>How much of the camera's way it goes, in percent.</summary>
    public int stickiness { get; init; }

    /// <summary>How much of the zoom its size follows, in percent.</summary>
    public int zoomEffect { get; init; }

    /// <summary>Its size while the zoom is 1.</summary>
    public float initialScale { get; init; } = 1;

    protected override void OnStarted()
    {
        if (Get<FixedSkeletonAnimation>() is { Data: { } drawing } skeleton && drawing.HasAnimation("idle"))
            skeleton.SetAnimation("idle", true);
        initialDistanceWithCam = Transform.Position;
        if (!ValidateInitialValues() || _cameraPan is not { } camera)
            return;
        camera.Pan += _cameraPan_Pan;
        camera.Zoom += _cameraPan_Zoom;
        _cameraPan_Zoom(camera.zoom);
    }

    protected override void OnDestroyed()
    {
        if (CameraPan.instance is not { } camera)
            return;
        camera.Pan -= _cameraPan_Pan;
        camera.Zoom -= _cameraPan_Zoom;
    }

    bool ValidateInitialValues()
    {
        if (stickiness is < 0 or > 100)
            Qeltlogger.LogError($"stickiness value of {SceneObject.Name} is not valid.");
        if (zoomEffect is < 0 or > 100)
            Qeltlogger.LogError($"zoomRelativity value of {SceneObject.Name} is not valid.");
        return stickiness is >= 0 and <= 100 && zoomEffect is >= 0 and <= 100;
    }

    void _cameraPan_Pan(bool moved) => Place();

    void _cameraPan_Zoom(float zoom)
    {
        Transform.LocalScale = new(initialScale * GrowthAt(zoom));
        Place();
    }

    /// <summary>The whole sky grows as one, so that its things keep their places in the picture.</summary>
    void Place() => Transform.Position = initialDistanceWithCam * GrowthAt(_cameraPan.zoom) + _cameraPan.pan * (stickiness / 100f);

    float GrowthAt(float zoom) => 1 + (zoom - 1) * zoomEffect / 100;
}
