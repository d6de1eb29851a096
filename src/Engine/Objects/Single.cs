namespace Pellorin.Engine;

/// <summary>
/// The one live component of a class, kept once found and searched again when it is gone. Managers show it as their
/// static <c>instance</c>.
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
