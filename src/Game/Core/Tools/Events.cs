using System.Collections;

namespace Pellorin.Core;

/// <summary>Arguments and handlers of events that several subsystems share. Each event belongs to the class that raises it.</summary>
public static class Events
{
    public delegate void StateChangeHandler(AppController sender, StateChangeEventArgs args);

    public sealed record StateChangeEventArgs(AppController.LoadingStates loadingState, float progress);

    public delegate void TimeChangeHandler(TimeManager sender, TimeChangeEventArgs args);

    /// <param name="utcNow">The server's time in seconds since 1970.</param>
    /// <param name="offset">Seconds since the previous pulse.</param>
    public sealed record TimeChangeEventArgs(int utcNow, int offset);

    public delegate void SocialHandler(object sender, SocialEventArgs args);

    public sealed record SocialEventArgs(SocialEventArgs.ResultType resultType, string resultMessage)
    {
        public enum ResultType
        {
            authenticationFailed,
            duplicatedAccount,
            sendDataFailed,
            userNotFound,
            loadExistUserAccepted,
            loadExistUserCanceled,
            loadExistButCurrentUserSelectedAgain,
        }
    }

    public delegate void TrainingStepChanged(object sender, TrainingEventArgs args);

    public sealed record TrainingEventArgs(TrainingStep oldStep, TrainingStep newStep);

    /// <summary>Called without arguments after a full refresh.</summary>
    public delegate void OnRefresh(OnRefreshEventArgs? args);

    public sealed record OnRefreshEventArgs(int type);

    public delegate void DataUpdateHandler(RankingView sender, RankingsEventArgs args);

    public sealed record RankingsEventArgs(IList data);

    public delegate void LoadStartHandler(DravelObject sender);

    public delegate void LoadCompleteHandler(DravelObject sender);

    public delegate void DestroyEndHandler(SceneObject sender);

    public delegate void ObjectEnabledHandler(SceneObject sender);

    public delegate void NetworkAgileFlushingRequirementEndHandler();
}
