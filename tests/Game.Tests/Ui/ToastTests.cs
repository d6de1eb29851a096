namespace Pellorin.Ui;

public class ToastTests : SessionTest
{
    readonly List<string> taps = [];

    static ToastManager Toasts => ToastManager.instance!;

    static string? Shown =>
        Toasts.SceneObject.Active ? Toasts.liveToast?.SceneObject.GetInChildren<TextLocalization>()!.localizationKey : null;

    void Play(int level)
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        Player.instance!.level = level;
    }

    void Add(string text) =>
        Toasts.AddToQueue(new(ToastManager.Type.simple, () => taps.Add(text), new Dictionary<string, object> { ["text"] = text }));

    void Tap()
    {
        Toasts.liveToast!.Get<Button>()!.Click();
        Toasts.liveToast.Get<Button>()!.Click(); // An impatient player taps twice.
        Pass(0.6);
    }

    [Fact]
    public void Toasts_appear_one_after_the_other_and_only_two_can_wait()
    {
        Play(level: 5);
        foreach (var text in (string[])["a", "b", "c", "d"])
            Add(text);
        Assert.Equal("a", Shown);
        Tap(); // The toast is still sliding in, so the tap was meant for something else.
        Assert.Equal((0, "a"), (taps.Count, Shown));
        Building.EDIT_MODE = true; // The player is moving buildings.
        Tap();
        Assert.Equal(["a"], taps);
        Assert.False(Building.EDIT_MODE);
        Assert.Equal("b", Shown);
        Pass(3.5);
        Assert.Equal("b", Shown); // The display time of the first toast no longer counts.
        Pass(1.2);
        Assert.Equal("c", Shown);
        Pass(5);
        Assert.Null(Shown);
        Add("e");
        Assert.Equal("e", Shown);
    }

    [Fact]
    public void Beginners_see_no_toasts()
    {
        Play(level: 2);
        Add("a");
        Assert.Null(Shown);
    }
}
