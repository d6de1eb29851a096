namespace Pellorin.Hud;

/// <summary>Lets testers see whether crashes and errors are reported. The first two really end the game.</summary>
public sealed class HiddenMenuPopup : BasePopup
{
    /// <summary>Ends the process without a goodbye. A test puts something else in its place.</summary>
    public static Action<string> Crash { get; set; } = Environment.FailFast;

    public static SceneObject Build()
    {
        var popup = new HiddenMenuPopup();
        return PopupFrame.Build(popup, new("hidden_menu_title"),
            Line("hidden_menu_abort", "red", ForceCrashAbort),
            Line("hidden_menu_access_violation", "red", ForceCrashAccessViolation),
            Line("hidden_menu_error", "orange", CreateNativeError),
            PopupFrame.Cross(new(popup.Close)));
    }

    static SceneObject Line(string key, string color, Action action) => Kit.Button(color, new(key), new(action), 480);

    public static void ForceCrashAbort() => Crash("Test of a crash: abort");

    public static void ForceCrashAccessViolation() => Crash("Test of a crash: access violation");

    public static void CreateNativeError() => Log.Error("Test error from Qeltanor");
}
