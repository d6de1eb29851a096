namespace Pellorin.Engine;

/// <summary>
/// Finds the only component of a class in the open scenes, and caches it until it is destroyed. Managers use it for their static
/// <c>instance</c> property.
/// </summary>
public static class Single<T> where T : Component
{
    static T? found;
    static int searchedAt = -1;

    public static T? Instance
    {
        get
        {
            if (found.Alive() is { } alive)
                return alive;
            if (searchedAt == Scenes.Version)
                return null;
            searchedAt = Scenes.Version;
            return found = App.Scenes.Find<T>();
        }
    }
}
