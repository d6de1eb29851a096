namespace Pellorin.Store;

/// <summary>The button in a popup with a price in gems that lets the player watch a video instead.</summary>
/// <param name="messageText">Tells that there is a choice.</param>
sealed class VideoOffer(BaseConfirmPopup popup, TextLocalization messageText)
{
    readonly Button tapsellButton = new();
    SceneObject buttonObject = null!, waitingForServerOverlay = null!;
    int gemCount, offers;

    /// <summary>The video was watched to its end, and has been counted.</summary>
    public required Action Watched { get; init; }

    static AdsManager? Ads => AdsManager.Instance;

    public SceneObject BuildButton()
    {
        tapsellButton.Clicked += () => AdsButtonClickAsynchronousHandler().LogFailure(popup);
        popup.OnClosed += (_, _) => offers++;
        return buttonObject = Kit.Button("blue", new("watch_video_button"), tapsellButton);
    }

    /// <summary>Covers the popup while the server is asked.</summary>
    public SceneObject BuildOverlay() => waitingForServerOverlay =
        new("Waiting", new Box(0, 0) { Floats = true, AnchorMin = Vector2.Zero, AnchorMax = Vector2.One })
        {
            new Picture(Kit.Night.WithAlpha(0.4f)),
            Kit.Icon("waiting", 90),
        };

    /// <summary>Shows the button if a video pays so many gems, and for as long as the popup is open.</summary>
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
        messageText.SetText(true, isActive ? "gem_use_or_video_watch_info" : "gem_use_info", []);
    }

    async Task AdsButtonClickAsynchronousHandler()
    {
        var offer = offers; // the back key may close the popup meanwhile, and another price be offered in it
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
            PopupManager.instance!.Remove(popup); // at once: what it still offers has just been had
        else
            ActiveTapsellButton(false);
    }
}
