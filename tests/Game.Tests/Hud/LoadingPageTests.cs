using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Hud;

public class LoadingPageTests : SessionTest
{
    static SceneObject? Page => App.Scenes.Find<LoadingPage>()?.SceneObject;

    static float Bar => MathF.Round(Page!.GetInChildren<Slider>()!.Value, 3);

    static bool Shows(string name) => Page!.Tree().Single(o => o.Name == name).ActiveInHierarchy;

    /// <summary>Starts a session whose loading state changes only when the test changes it.</summary>
    void StartAndHold()
    {
        StartGame();
        Controller.CancelDelays();
        Pass(0.1);
    }

    [Fact]
    public void Progress_bar_follows_the_loading_states()
    {
        StartAndHold();
        Controller.ChangeState(loadingUser);
        Pass(0.5);
        Assert.Equal(0, Bar); // A new loading page ignores the first loading state, because its progress is 0.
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
        Assert.InRange(jumps.Count, 4, 12); // The bar moves every 0.2 to 0.6 seconds, for 2 seconds.
        Assert.InRange(Bar, 0.3f, 0.6f);
        Controller.ChangeState(startInitPlayer);
        Assert.Equal(0.8f, Bar);
        Pass(4);
        Assert.Equal(0.8f, Bar);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void The_loading_page_plays_music_only_if_it_is_switched_on(int isOn)
    {
        StartGame();
        UserPrefs.SetInt(UserPrefs.prefKey.bckg_music_enabled, isOn);
        Controller.CancelDelays();
        Pass(0.3);
        Assert.Equal(isOn, Page!.GetAllInChildren<AudioSource>().Count());
    }

    [Fact]
    public void A_retry_shows_a_connection_warning_until_the_player_data_has_arrived()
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

    /// <summary>The page must not flash up if the next city loads fast, but the player must see it if the city loads slowly.</summary>
    [Fact]
    public void Before_a_visit_the_loading_page_is_dark_for_a_moment()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var home = Controller;
        GameManager.instance!.VisitMap("Sahar", flushEvents: false);
        PassUntil(() => home.IsDestroyed && Page != null);
        Controller.CancelDelays();
        var darkness = Page!.Tree().Single(o => o.Name == "Darkness").Get<Picture>()!;
        Pass(0.9);
        Assert.Equal(1, darkness.Alpha);
        Pass(0.5);
        Assert.Equal(0, darkness.Alpha);
    }

    /// <summary>Event handlers of the first session's loading page must not disturb the second session.</summary>
    [Fact]
    public void The_loading_page_disappears_when_the_game_starts()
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
