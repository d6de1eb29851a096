namespace Pellorin.Map;

/// <summary>Makes an object in the sky look far away when the camera moves or zooms.</summary>
/// <remarks>The object's position and size on the screen change less than the city's.</remarks>
public sealed class PlanetDecorator : DravelObject
{
    /// <summary>The position of the object while the camera looks at the world's origin with a zoom of 1.</summary>
    Vector3 initialDistanceWithCam;

    /// <summary>How much of the camera's movement the object follows, in percent.</summary>
    /// <remarks>At 100, the object stays at the same position on the screen.</remarks>
    public int stickiness { get; init; }

    /// <summary>
    /// How much the object keeps its size on the screen when the player zooms, in percent. At 0, its size changes as much as the city's. At
    /// 100, its size never changes.
    /// </summary>
    public int zoomEffect { get; init; }

    /// <summary>The size of the object while the camera's zoom is 1.</summary>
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

    /// <summary>Updates the object's position in the sky after the camera has moved or zoomed.</summary>
    /// <remarks>All objects in the sky grow together, so that they keep their arrangement.</remarks>
    void Place() => Transform.Position = initialDistanceWithCam * GrowthAt(_cameraPan.zoom) + _cameraPan.pan * (stickiness / 100f);

    float GrowthAt(float zoom) => 1 + (zoom - 1) * zoomEffect / 100;
}
