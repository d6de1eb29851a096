namespace Pellorin.LocalServer;

/// <summary>Base class for tests with the shipped rules and a player who owns nothing.</summary>
public abstract class RulesTest : IDisposable
{
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    protected static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "content");
    protected static readonly GameContent Content = new(Folder);

    protected RulesTest()
    {
        App.Start(new Platform());
        App.Scenes.Register("test", () => [new SceneObject("Session")
        {
            new PersistanceScript(), new NetworkManager(), new Localization(), new OrderProvider(), Player, Rules,
            new AppController { assetsData = Assets },
        }]);
        App.Scenes.Load("test");
        App.Frame();
        Rules.SetScript(Content.Rules);
        Player.Init(new()
        {
            Name = "",
            Level = 1,
            Storage = [],
            Orders = [],
            SettingsData = new() { SettingsData = [], IsFilled = true },
        });
    }

    protected AssetsData Assets { get; } = AssetsData.Load(File.ReadAllBytes(Path.Combine(Folder, "Texts", "assets-data.xml")));

    protected ScriptEngine Rules { get; } = new();

    protected Player Player { get; } = new();

    /// <summary>
    /// Restores the test runner's synchronization context. Otherwise the runner's next await would wait for a frame that never runs.
    /// </summary>
    public void Dispose()
    {
        SynchronizationContext.SetSynchronizationContext(testRunner);
        GC.SuppressFinalize(this);
    }
}
