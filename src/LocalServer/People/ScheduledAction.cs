namespace Pellorin.LocalServer;

/// <summary>An action that the server will carry out at a certain time, such as a simulated player's donation to the tribe.</summary>
public partial class ScheduledAction : Record
{
    /// <summary>The time for which the action is planned, in seconds since 1970.</summary>
    [Required(1)] public partial int Time { get; set; }

    /// <summary>The name under which the action is registered in <see cref="GameServer.ActionHandlers"/>.</summary>
    [Required(2)] public partial string Name { get; set; }

    /// <summary>The id of the player who acts or whom the action concerns, such as the recipient of a message.</summary>
    /// <remarks>0 if there is none, or if the server chooses the player when it carries out the action.</remarks>
    [Required(3)] public partial int Who { get; set; }

    /// <summary>The id of the object of the action, such as a tribe or a request.</summary>
    [Required(4)] public partial long About { get; set; }

    /// <summary>A unique number from which the simulated player's choices are calculated, for example the text of an answer.</summary>
    /// <remarks>So the choices vary, but are the same again if the same things happen.</remarks>
    [Required(5)] public partial int Number { get; set; }

    [Optional(6)] public partial string? Text { get; set; }
}
