namespace Pellorin.Engine;

/// <summary>The camera that shows the city, centered on the position of the camera's object.</summary>
public sealed class WorldCamera : Component
{
    /// <summary>The active camera, or null if the current scenes have none.</summary>
    public static WorldCamera? Main => Single<WorldCamera>.Instance;

    /// <summary>Half the height of the visible part of the world, in world units.</summary>
    public float OrthographicSize { get; set; } = 3;

    public WorldView View
    {
        get
        {
            var (width, height) = App.Platform.Graphics.ScreenSize;
            return new(Transform.Position, OrthographicSize, width, height);
        }
    }
}
