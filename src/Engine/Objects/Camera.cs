namespace Pellorin.Engine;

/// <summary>The eye on the game's world.</summary>
public sealed class Camera : Component
{
    public static Camera? Main => Single<Camera>.Instance;
}
