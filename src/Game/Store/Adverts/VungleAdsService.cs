/*
 * Puts an IVideoNetwork behind the IAdsService interface, where a video counts as available only
 * after the initialization callback has run and while the network reports IsReady.
 */
namespace Pellorin.Store;

/// <summary>Shows advert videos from the network Vungle.</summary>
/// <remarks>The network reports the end of every video. The next video is then loaded.</remarks>
sealed class VungleAdsService : IAdsService
{
    /// <summary>
    /// If Open returns null, the ?. calls below do nothing, and ShowRewardVideo returns without
    /// invoking its callback.
    /// </summary>
    readonly IVideoNetwork? network = IVideoNetwork.Open();
    readonly string appID = AppController.instance!.appConfig.vungle_app_id;
    readonly string placementID = AppController.instance!.appConfig.vungle_placement_id;
    bool adInited;

    public void Initialize()
    {
        Qeltlogger.Log("Vungle: Initializing the Vungle SDK");
        network?.Initialize(appID, () =>
        {
            adInited = true;
            Qeltlogger.Log("Vungle: SDK initialized");
        });
    }

    public void RequestForRewardVideoAd() => network?.Load(placementID);

    /// <summary>
    /// With no network, adInited stays false, so &amp;&amp; stops before network is dereferenced.
    /// </summary>
    public bool IsRewardVideoAvailable() => adInited && network!.IsReady;

    public void ShowRewardVideo(Action<bool> onFinishedResultAction) => network?.Show(closed: isCompletedView =>
    {
        Qeltlogger.Log($"Vungle: Ad finished - placementID {placementID}, is completed view:{isCompletedView}");
        // Runs for completed and aborted videos alike, before the caller gets the result.
        RequestForRewardVideoAd();
        onFinishedResultAction(isCompletedView);
    });
}
