using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Core;

public class SessionStartTests : SessionTest
{
    [Fact]
    public void GoesThroughAllStates()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        Assert.Equal([loadingUser, playerLoadBegan, startInitPlayer, loadingScene, loadingMap, loaded, loaderKilled], States);
    }
}
