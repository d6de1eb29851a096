/*
 * Plays reward videos through the ad services on the clock of a running session. The first test
 * drives one network at a time: it requests a video, shows it, closes it early or lets it run, and
 * compares the collected answers with the expected text. The second changes the rules while the
 * game loads and then asks the AdsManager what is available.
 */
namespace Pellorin.Store;

/// <summary>Each ad network reports the end of a video in its own way. The game must be notified once, or not at all.</summary>
public sealed class AdNetworkTests : SessionTest
{
    [Theory]
    [InlineData("AdMob", true, "True")]
    [InlineData("AdMob", false, "False")]
    [InlineData("Vungle", true, "True")]
    [InlineData("Vungle", false, "False")]
    [InlineData("Chartboost", true, "True")]
    [InlineData("Chartboost", false, "")]
    [InlineData("Tapsell", true, "")]
    [InlineData("Engine", true, "")] // This network has no account for the connection of the tests.
    public void The_end_of_a_video_is_reported_at_most_once(string name, bool isWatched, string told)
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        IAdsService network = name switch
        {
            "AdMob" => new GoogleAdMobAdsService(),
            "Vungle" => new VungleAdsService(),
            "Chartboost" => new ChartboostAdsService(),
            "Engine" => new EngineAdsService(),
            _ => new TapsellService(),
        };
        network.Initialize();
        network.RequestForRewardVideoAd();
        Pass(0.5);
        // Chartboost has a video in both cases, but its early close reports nothing, so an empty
        // expected text alone does not mean that no video is available.
        Assert.Equal(told != "" || name == "Chartboost", network.IsRewardVideoAvailable());

        List<bool> answers = [];
        network.ShowRewardVideo(answers.Add);
        Pass(0.5);
        if (!isWatched)
            Assert.Single(App.Scenes.FindAll<AdvertPage>()).SceneObject.GetInChildren<Button>()!.Click();
        Pass(14);
        // A second report would show up here, for example as "True True".
        Assert.Equal(told, string.Join(" ", answers));
        if (name is "AdMob" or "Vungle")
            Assert.True(network.IsRewardVideoAvailable()); // The next video is ready.
    }

    [Fact]
    public void Reward_videos_are_available_even_if_the_rules_define_no_banners()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaded);
        var rules = ScriptEngine.instance!.Script!;
        rules.Instances.Single(instance => instance.Name == "adsController").Attributes.RemoveAll(list =>
            list.Name == "nativeBannerAdProviders");
        // The rules must change after they are loaded but before loading ends, so the game
        // finishes its start with the changed ones.
        ScriptEngine.instance.SetScript(rules);
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        Pass(0.5);
        Assert.Equal((false, true), (AdsManager.Instance!.IsNativeBannerAdAvailable(), AdsManager.Instance.IsARewardVideoAvailable()));
    }
}
