using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Hud;

public class LoadingPageTests : SessionTest
{
    static SceneObject? Page => App.Scenes.Find<LoadingPage>()?.SceneObject;

    static float Bar => MathF.Round(Page!.GetInChildren<Slider>()!.Value, 3);

    static bool Shows(string name) => Page!.Tree().Single(o => o.Name == name).ActiveInHierarchy;

    /// <summary>Starts a session that only moves when the test says so.</summary>
    void StartAndHold()
    {
        StartGame();
        Controller.CancelDelays();
        Pass(0.1);
    }

    [Fact]
    public void TheBarFollowsTheStart()
    {
        StartAndHold();
        Controller.ChangeState(loadingUser);
        Pass(0.5);
        Assert.Equal(0, Bar); // a fresh page takes the first state for one that it knows
        Controller.ChangeState(playerLoadBegan);
        Pass(0.4);
        Assert.Equal(0.15f, Bar);

        Controller.ChangeState(requestPlayerLoadData);
        var jumps = new HashSet<float>();
        for (var i = 0; i < 100; i++)
        {
            Pass(0.02);
            jumps.Add(Bar);
        }
        Assert.InRange(jumps.Count, 4, 12); // in 2 s, one every 0.2 to 0.6 s
        Assert.InRange(Bar, 0.3f, 0.6f);
        Controller.ChangeState(startInitPlayer);
        Assert.Equal(0.8f, Bar);
        Pass(4);
        Assert.Equal(0.8f, Bar);
    }

    [Fact]
    public void ARetryShowsThePoorConnectionUntilThePlayerIsThere()
    {
        LoadingPage.Retrying = true;
        try
        {
            StartAndHold();
            Assert.Equal((true, false), (Shows("PoorConnection"), Shows("Tip")));
            Controller.ChangeState(startInitPlayer);
            Assert.Equal((false, true), (Shows("PoorConnection"), Shows("Tip")));
        }
        finally
        {
            LoadingPage.Retrying = false;
        }
    }

    /// <summary>Also the second page of the process, which the first one's handlers must leave alone.</summary>
    [Fact]
    public void ThePageGoesAndTheGameBegins()
    {
        StartGame();
        for (var session = 0; session < 2; session++)
        {
            PassUntil(() => AppController.instance is { loadingState: loaded });
            Assert.Equal(1, Bar);
            Pass(0.02);
            Assert.NotNull(Page);
            Pass(0.04);
            Assert.Equal((null, loaderKilled), (Page, Controller.loadingState));
            var old = Controller;
            GameManager.instance!.Reload(newSession: true);
            PassUntil(() => old.IsDestroyed && AppController.instance != null);
        }
    }
}
