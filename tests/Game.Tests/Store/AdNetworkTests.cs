namespace Pellorin.Store;

/// <summary>Each network tells of the end of a video in its own way; the game hears of it once, or not at all.</summary>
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
    [InlineData("Engine", true, "")] // it has no account on this connection
    public void AVideoEndsOnce(string name, bool isWatched, string told)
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
        Assert.Equal(told != "" || name == "Chartboost", network.IsRewardVideoAvailable());

        List<bool> answers = [];
        network.ShowRewardVideo(answers.Add);
        Pass(0.5);
        if (!isWatched)
            Assert.Single(App.Scenes.FindAll<AdvertPage>()).SceneObject.GetInChildren<Button>()!.Click();
        Pass(14);
        Assert.Equal(told, string.Join(" ", answers));
        if (name is "AdMob" or "Vungle")
            Assert.True(network.IsRewardVideoAvailable()); // the next one
    }

    [Fact]
    public void RulesWithoutBannersStillBringVideos()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaded);
        var rules = ScriptEngine.instance!.Script!;
        rules.Instances.Single(instance => instance.Name == "adsController").Attributes.RemoveAll(list => list.Name == "nativeBannerAdProviders");
        ScriptEngine.instance.SetScript(rules);
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        Pass(0.5);
        Assert.Equal((false, true), (AdsManager.Instance!.IsNativeBannerAdAvailable(), AdsManager.Instance.IsARewardVideoAvailable()));
    }
}
