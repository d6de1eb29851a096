namespace Pellorin.PlatformServices;

/// <summary>
/// A component of which the process has one, whether a scene holds it or not. One that is made here outlives all scenes and
/// reloads. Once destroyed, it does not come back.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    static T? s_Instance;
    static bool s_IsDestroyed;

    static MonoSingleton() => App.Starting += () => (s_Instance, s_IsDestroyed) = (null, false);

    /// <summary>To be read on the game thread first; later from any.</summary>
    public static T? Instance
    {
        get
        {
            if (s_IsDestroyed)
                return null;
            if (s_Instance.Alive() == null && (s_Instance = App.Scenes.Find<T>()) == null)
                App.Scenes.Keep(new SceneObject(typeof(T).Name) { (s_Instance = new T()) });
            return s_Instance;
        }
    }

    protected override void OnDestroyed()
    {
        s_Instance.Alive()?.SceneObject.Destroy();
        s_Instance = null;
        s_IsDestroyed = true;
    }
}
