using System.Reflection;
using static Pellorin.Ui.Navigator;

namespace Pellorin.EndToEnd;

public sealed class LeakTests : GameplayTest
{
    /// <summary>Such a handler would also run in later sessions, and would keep its own session in memory.</summary>
    [Fact]
    public void No_component_of_an_ended_session_still_handles_static_events()
    {
        // Some components subscribe only when the player opens a page.
        foreach (var thing in SceneManager.instance!.mapElements.DistinctBy(thing => thing.type).ToList())
        {
            Tap(thing);
            PopupManager.instance!.RemoveAll();
        }
        foreach (var page in (ScreenType[])[ScreenType.menu, ScreenType.inbox, ScreenType.quest, ScreenType.settings, ScreenType.purchase,
            ScreenType.allrankings, ScreenType.tribe])
        {
            Navigator.instance!.Push(page);
            Pass(0.5);
        }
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
