/*
 * Opens a gem price popup through Offer, starts its video, and adds up in paidByVideo what the
 * popup's accept event reports as paid by video. The tests let game time pass and compare this sum
 * with the player's gems and the open popups. The daily limit is checked through the ads manager,
 * across restarts of the game and changes of the date.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests the advert videos that the player can watch instead of paying gems.</summary>
public sealed class AdvertTests : GameplayTest
{
    const int HighestPrice = 3;

    /// <summary>
    /// Sums over the popups that Offer has opened. The test framework creates a new object for each
    /// case, so the sum starts at zero.
    /// </summary>
    int paidByVideo;

    static AdsManager Ads => AdsManager.Instance!;

    static bool IsOffered => Ads.CanShowRewardVideoAd(HighestPrice);

    [Theory]
    [InlineData(11, 3, "")]
    [InlineData(5, 0, "close")]
    [InlineData(5, 0, "Escape")]
    public void Only_a_video_watched_to_its_end_pays_the_price(int seconds, int paid, string end)
    {
        var gems = Player.pearl;
        Offer();
        Click("watch_video_button");
        Pass(seconds);
        if (end == "Escape")
            PressBack();
        else if (end != "")
            Click(end);
        Pass(1);
        Assert.Equal((paid, gems, paid == 0), (paidByVideo, Player.pearl, PopupManager.instance!.openPopups.Count > 0));
        Assert.True(IsOffered); // The next video has been loaded.
    }

    /// <summary>The game uses the same popup for the next offer, which may have another price.</summary>
    [Fact]
    public void A_video_pays_only_for_the_offer_that_started_it()
    {
        Offer();
        Click("watch_video_button");
        PopupManager.instance!.RemoveLast();
        Offer();
        // Twelve seconds are enough for a video to pay. Both popups add to the same sum, so zero
        // means that neither was paid.
        Pass(12);
        Assert.Equal(0, paidByVideo);
    }

    [Fact]
    public void The_daily_limit_of_videos_is_reset_at_midnight()
    {
        Pass(1);
        Assert.True(IsOffered);
        Assert.False(Ads.CanShowRewardVideoAd(HighestPrice + 1));
        for (var i = 0; i < 5; i++)
        {
            Assert.True(IsOffered);
            Ads.RewardVideoAdDisplayComplete();
        }
        Assert.False(IsOffered);
        // A restart must not give back the five videos of this day.
        StartGame();
        Assert.False(IsOffered);

        PassMidnight();
        Ads.RewardVideoAdDisplayComplete(); // The player started this video before midnight.
        Assert.True(IsOffered);
        // From here on the server refuses, although the game itself has counted only one video
        // today.
        Server.Paths["ads/canWatchAnyMoreVideoAdsToday"] = _ => new(403);
        Offer();
        Click("watch_video_button");
        Assert.False(IsOffered);
        Assert.Contains(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == "consume_gem"); // The price.
        PassMidnight();
        Assert.True(IsOffered);
    }

    void Offer()
    {
        Pass(1);
        var popup = (BaseConfirmPopup)PopupManager.instance!.Add(PopupManager.PopupType.consumeGem, new Dictionary<string, object>
        {
            ["title"] = "gem_use_header", ["gemCount"] = HighestPrice,
        });
        popup.OnAccept += (_, args) => paidByVideo += args.VideoGems;
        Pass(1);
    }

    /// <summary>
    /// Moves in steps of ten minutes, so the game restarts at most ten minutes after midnight.
    /// </summary>
    void PassMidnight()
    {
        var today = Clock.GetLocalNow().Date;
        while (Clock.GetLocalNow().Date == today)
            Pass(600, 600);
        StartGame();
    }
}
