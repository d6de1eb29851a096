namespace Pellorin.Map;

public class QualityManagerTests : SessionTest
{
    public QualityManagerTests()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
    }

    [Fact]
    public void FewFramesLowerTheQualityAndManyRaiseItOnce() => Assert.Equal(
        [GameQuality.High, GameQuality.Medium, GameQuality.Medium, GameQuality.Low, GameQuality.Medium],
        ((int[])[58, 40, 60, 20, 30]).Select(QualityAt));

    [Fact]
    public void FewFramesWhereNobodyPlaysSayNothingOfTheDevice()
    {
        App.Focus(false);
        Assert.Equal(GameQuality.Medium, QualityAt(20));
        App.Focus(true);
        Assert.Equal(GameQuality.Low, QualityAt(20));
    }

    /// <summary>After as many frames as are remembered.</summary>
    GameQuality QualityAt(int framesASecond)
    {
        Pass(1800.0 / framesASecond, 1.0 / framesASecond);
        return QualityManager.Quality;
    }
}
