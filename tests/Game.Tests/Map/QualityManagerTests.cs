/*
 * Checks how the static quality level reacts to frame rates, by running a loaded session at a
 * fixed rate and reading the level afterwards.
 */
namespace Pellorin.Map;

public class QualityManagerTests : SessionTest
{
    public QualityManagerTests()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
    }

    /// <summary>
    /// Returning to 60 after 40 leaves the level at Medium, whereas 30 still lifts Low to Medium.
    /// </summary>
    [Fact]
    public void Quality_follows_the_frame_rate_but_reaches_the_highest_level_only_once() => Assert.Equal(
        [GameQuality.High, GameQuality.Medium, GameQuality.Medium, GameQuality.Low, GameQuality.Medium],
        ((int[])[58, 40, 60, 20, 30]).Select(QualityAt));

    [Fact]
    public void Low_frame_rates_in_the_background_do_not_lower_the_quality()
    {
        App.Focus(false);
        Assert.Equal(GameQuality.Medium, QualityAt(20));
        App.Focus(true);
        Assert.Equal(GameQuality.Low, QualityAt(20));
    }

    /// <summary>Runs as many frames as the quality manager remembers, and returns the resulting quality.</summary>
    GameQuality QualityAt(int framesASecond)
    {
        // The quotient of the arguments is 1800 at any rate, such as 90 / 0.05 at 20 frames.
        Pass(1800.0 / framesASecond, 1.0 / framesASecond);
        return QualityManager.Quality;
    }
}
