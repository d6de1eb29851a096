namespace Pellorin.Store;

/// <summary>A button with which the player can watch an advert video instead of paying the gems that a popup asks for.</summary>
/// <param name="messageText">
/// The message of the popup, which changes when the button appears or disappears. Null if the message never mentions the video.
/// </param>
sealed class VideoOffer(BaseConfirmPopup popup, TextLocalization? messageText)
{
    readonly Button tapsellButton = new();
    SceneObject buttonObject = null!, waitingForServerOverlay = null!;
    int gemCount, offers;

    /// <summary>Called when the player has watched the advert video to its end.</summary>
    /// <remarks>The video has already been counted.</remarks>
    public required Action Watched { get; init; }

    static AdsManager? Ads => AdsManager.Instance;

    public SceneObject BuildButton()
    {
        tapsellButton.Clicked += () => AdsButtonClickAsynchronousHandler().LogFailure(popup);
        popup.OnClosed += (_, _) => offers++;
        return buttonObject = Kit.Button("blue", new("watch_video_button"), tapsellButton);
    }

    /// <summary>Builds the layer that covers the popup while the server checks whether the player may watch an advert video.</summary>
    public SceneObject BuildOverlay() => waitingForServerOverlay =
        new("Waiting", new Box(0, 0) { IgnoresLayout = true, AnchorMin = Vector2.Zero, AnchorMax = Vector2.One })
        {
            new Picture(Kit.Night.WithAlpha(0.4f)),
            Kit.Icon("waiting", 90),
        };

    /// <summary>Shows the button if the player can watch an advert video instead of paying the given number of gems.</summary>
    /// <remarks>Must be called each time the popup opens.</remarks>
    public void Offer(int gems)
    {
        offers++;
        gemCount = gems;
        waitingForServerOverlay.Active = false;
        AdsManager_OnRewardVideoBecomeAvailableHandler(null, EventArgs.Empty);
        if (Ads is not { } ads)
            return;
        ads.OnRewardVideoBecomeAvailable -= AdsManager_OnRewardVideoBecomeAvailableHandler;
        ads.OnRewardVideoBecomeAvailable += AdsManager_OnRewardVideoBecomeAvailableHandler;
    }

    void AdsManager_OnRewardVideoBecomeAvailableHandler(object? sender, EventArgs args) =>
        ActiveTapsellButton(Ads?.CanShowRewardVideoAd(gemCount) == true);

    void ActiveTapsellButton(bool isActive)
    {
        buttonObject.Active = isActive;
        messageText?.SetText(true, isActive ? "gem_use_or_video_watch_info" : "gem_use_info", []);
    }

    async Task AdsButtonClickAsynchronousHandler()
    {
        // The number of the offer shows whether the popup was closed during the request and opened again with another price.
        var offer = offers;
        waitingForServerOverlay.Active = true;
        var mayWatch = await Ads!.CanWatchAnyMoreRewardVideosToday();
        if (popup.IsDestroyed || offer != offers)
            return;
        waitingForServerOverlay.Active = false;
        if (mayWatch)
            Ads.ShowRewardVideo(isCompleted => OnAdResultListener(isCompleted, offer));
        else
            ActiveTapsellButton(false);
    }

    void OnAdResultListener(bool isCompleted, int offer)
    {
        if (!isCompleted || popup.IsDestroyed)
            return;
        Ads!.RewardVideoAdDisplayComplete();
        if (offer != offers)
            return;
        Watched();
        if (popup.isClosing)
            // The popup must disappear at once, because the player has just received what it still offers.
            PopupManager.instance!.Remove(popup);
        else
            ActiveTapsellButton(false);
    }
}
