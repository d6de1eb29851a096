namespace Pellorin.Engine;

/// <summary>Looks at the city. The object's position is the point in the middle of the screen.</summary>
public sealed class WorldCamera : Component
{
    /// <summary>The camera in use.</summary>
    public static WorldCamera? Main => Single<WorldCamera>.Instance;

    /// <summary>Half the height of the view, in world units.</summary>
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
