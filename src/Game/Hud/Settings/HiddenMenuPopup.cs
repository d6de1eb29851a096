namespace Pellorin.Hud;

/// <summary>A popup in which testers can check whether crashes and errors are reported.</summary>
/// <remarks>The first two buttons really crash the game.</remarks>
public sealed class HiddenMenuPopup : BasePopup
{
    /// <summary>The function that crashes the game on purpose.</summary>
    /// <remarks>Tests replace it, because it would end the test process.</remarks>
    public static Action<string> Crash { get; set; } = Environment.FailFast;

    public static SceneObject Build()
    {
        var popup = new HiddenMenuPopup();
        return PopupFrame.Build(popup, new("hidden_menu_title"),
            Line("hidden_menu_abort", "red", ForceCrashAbort),
            Line("hidden_menu_access_violation", "red", ForceCrashAccessViolation),
            Line("hidden_menu_error", "orange", CreateNativeError),
            PopupFrame.CloseButton(new(popup.Close)));
    }

    static SceneObject Line(string key, string color, Action action) => Kit.Button(color, new(key), new(action), 480);

    public static void ForceCrashAbort() => Crash("Test of a crash: abort");

    public static void ForceCrashAccessViolation() => Crash("Test of a crash: access violation");

    public static void CreateNativeError() => Log.Error("Test error from Qeltanor");
}
