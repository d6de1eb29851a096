using System.Reflection;
using static Pellorin.Ui.Navigator;

namespace Pellorin.EndToEnd;

public sealed class LeakTests : GameplayTest
{
    /// <summary>Such a handler would also run in later sessions, and would keep its own session in memory.</summary>
    [Fact]
    public void No_component_of_an_ended_session_still_handles_static_events()
    {
        OpenPages();
        Reload();
        var left =
            from type in typeof(GameManager).Assembly.GetTypes()
            where !type.ContainsGenericParameters
            from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            where !field.IsLiteral
            from events in EventsIn(field.GetValue(null))
            from handler in events?.GetInvocationList() ?? []
            where handler.Target is Component { IsDestroyed: true }
            select $"{handler.Method.DeclaringType}.{handler.Method.Name} in {type.Name}.{field.Name}";
        Assert.Empty(left);
    }

    /// <summary>Otherwise, each visit to another city would need more memory.</summary>
    [Fact]
    public void An_ended_session_is_removed_from_memory()
    {
        var ended = RememberSession();
        OpenPages();
        LogManager.Alert("warehouse_full");
        Reload();
        Pass(90, frame: 1); // Some tasks of the ended session still wait for up to a minute.
        PassUntil(() => IsCollected(ended));
    }

    /// <summary>If this page is still open, the lists in its rows remove their slots only while the session ends.</summary>
    [Fact]
    public void A_session_that_has_ended_at_the_caravansary_is_removed_from_memory()
    {
        var ended = RememberSession();
        OpenCaravansary();
        Reload();
        Pass(90, frame: 1);
        PassUntil(() => IsCollected(ended));
    }

    /// <summary>The game destroys its pages when the size of the window has changed, and creates them again.</summary>
    [Fact]
    public void No_destroyed_page_still_handles_events_of_the_session()
    {
        OpenPages();
        WindowSize = (800, 1000);
        Navigator.instance!.Push(ScreenType.menu);
        Pass(0.5);
        var left =
            from component in App.Scenes.FindAll<Component>()
            from type in AncestorsOf(component.GetType())
            from field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            where field.FieldType.IsAssignableTo(typeof(Delegate))
            from handler in ((Delegate?)field.GetValue(component))?.GetInvocationList() ?? []
            // The loading page only waits for the end of the session.
            where handler.Target is Component { IsDestroyed: true } and not Hud.LoadingPage
            select $"{handler.Method.DeclaringType}.{handler.Method.Name} in {type.Name}.{field.Name}";
        Assert.Empty(left);
    }

    /// <summary>Returns a reference to the current session that does not keep it in memory.</summary>
    /// <remarks>This must be a separate method, because the calling method may keep its temporary values until it ends.</remarks>
    static WeakReference RememberSession()
    {
        var session = AppController.instance!;
        session.Delay(() => { }, 3600); // The end of a boost that the player has bought is such a delayed call.
        return new(session);
    }

    /// <summary>Whether the garbage collector has removed the session from memory.</summary>
    /// <remarks>On a busy machine, tasks on other threads may refer to the session for a moment longer.</remarks>
    static bool IsCollected(WeakReference session)
    {
        Qeltlogger.Flush().Wait(); // Lets a task that is writing the log finish first.
        GC.Collect();
        return !session.IsAlive;
    }

    void OpenCaravansary() => Tap(SceneManager.instance!.mapElements.Get<Caravansary>(MapElement.Type.caravansary)!);

    /// <summary>Opens all important pages, because some components subscribe to events only then.</summary>
    void OpenPages()
    {
        foreach (var thing in SceneManager.instance!.mapElements.DistinctBy(thing => thing.type).ToList())
        {
            Tap(thing);
            PopupManager.instance!.RemoveAll();
        }
        foreach (var page in (ScreenType[])[ScreenType.menu, ScreenType.inbox, ScreenType.quest, ScreenType.settings, ScreenType.purchase,
            ScreenType.allrankings, ScreenType.tribe, ScreenType.coop])
        {
            Navigator.instance!.Push(page);
            Pass(0.5);
        }
    }

    /// <summary>Returns a type and all its base types. Only the type that declares an event has access to its field.</summary>
    static IEnumerable<Type> AncestorsOf(Type? type)
    {
        for (; type != null; type = type.BaseType)
            yield return type;
    }

    /// <summary>Returns the static event with the given value, or the events of a static object, which exists in all sessions.</summary>
    static IEnumerable<Delegate?> EventsIn(object? value) => value switch
    {
        null or Destroyable => [],
        Delegate handlers => [handlers],
        Delegate?[] events => events,
        _ => value.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(field => field.FieldType.IsAssignableTo(typeof(Delegate))).Select(field => (Delegate?)field.GetValue(value)),
    };
}
