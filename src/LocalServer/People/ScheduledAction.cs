namespace Pellorin.LocalServer;

/// <summary>A scheduled action of a simulated player.</summary>
public partial class ScheduledAction : Record
{
    /// <summary>The time of the action, in seconds.</summary>
    [Required(1)] public partial int Time { get; set; }

    /// <summary>The name under which the action is registered in <see cref="GameServer.ActionHandlers"/>.</summary>
    [Required(2)] public partial string Name { get; set; }

    /// <summary>The id of the simulated player who acts, or 0 if that is decided when the action is carried out.</summary>
    [Required(3)] public partial int Who { get; set; }

    /// <summary>The id of the object of the action, such as a tribe or a request.</summary>
    [Required(4)] public partial long About { get; set; }

    /// <summary>
    /// A different number for each action, which decides the choices of the simulated player. So the choices vary, but are the same again
    /// if the same things happen.
    /// </summary>
    [Required(5)] public partial int Number { get; set; }

    [Optional(6)] public partial string? Text { get; set; }
}
