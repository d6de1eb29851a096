namespace Pellorin.PlatformServices;

/// <summary>The base class for singletons: components of which only one object exists until the game is closed.</summary>
/// <remarks>
/// The object is found in a loaded scene, or created on first access and then kept when scenes change. Once destroyed, it is not created
/// again.
/// </remarks>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    static T? s_Instance;
    static bool s_IsDestroyed;

    static MonoSingleton() => App.Starting += () => (s_Instance, s_IsDestroyed) = (null, false);

    /// <summary>
    /// The single object of this class, which is created when this property is first read. Null after the object has been destroyed.
    /// </summary>
    /// <remarks>The first access must be on the game thread. Later any thread can read the property.</remarks>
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
