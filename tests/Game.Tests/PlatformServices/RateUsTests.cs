/*
 * Checks when the rating popup opens and what accepting it does, by setting level and request
 * count directly in a running game.
 */
namespace Pellorin.PlatformServices;

public sealed class RateUsTests : SessionTest
{
    [Theory]
    [InlineData(5, 0, false)]
    [InlineData(6, 0, true)]
    [InlineData(6, 7, true)]
    [InlineData(6, 8, false)]
    public void Players_are_asked_for_a_rating_from_level_six_and_at_most_eight_times(int level, int timesAsked, bool isAsked)
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        var rating = RateUsSystem.instance!;
        (Player.instance!.level, rating.ratingRequestCount) = (level, timesAsked);
        rating.Request();
        var question = PopupManager.instance!.openPopups.OfType<BaseConfirmPopup>().SingleOrDefault();
        // The count rises only when the popup opens: at level 6, 7 becomes 8, while 8 stays 8.
        Assert.Equal((isAsked, timesAsked + (isAsked ? 1 : 0)), (question != null, rating.ratingRequestCount));
        if (question == null)
            return;
        question.CallAcceptEvent(null);
        Assert.Contains("rate/Cafebazaar", Assert.Single(Device.OpenedLinks));
        // Accepting once ends further requests, whatever the count.
        Assert.False(rating.ratesLeft);
    }
}
