namespace Pellorin.Engine;

/// <summary>Finds the only component of type <typeparamref name="T"/> in the open scenes, and caches it until it is destroyed.</summary>
/// <remarks>Managers use this class for their static <c>instance</c> property.</remarks>
public static class Single<T> where T : Component
{
    static T? found;
    static int searchedAt = -1;

    static Single() => Scenes.Replaced += () => found = found.Alive();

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
