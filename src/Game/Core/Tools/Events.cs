using System.Collections;

namespace Pellorin.Core;

/// <summary>The delegates and arguments of events that several parts of the game share.</summary>
/// <remarks>Each event itself is declared in the class that raises it.</remarks>
public static class Events
{
    public delegate void StateChangeHandler(AppController sender, StateChangeEventArgs args);

    public sealed record StateChangeEventArgs(AppController.LoadingStates loadingState, float progress);

    public delegate void TimeChangeHandler(TimeManager sender, TimeChangeEventArgs args);

    /// <summary>
    /// The arguments of the event that the game raises every second: the server's time, and the seconds since the previous event.
    /// </summary>
    /// <remarks>
    /// <see cref="PurchaseManager.SpecialTimeChange"/> uses them in another way: the offset is the remaining time of the sale, and the
    /// server's time is missing.
    /// </remarks>
    /// <param name="utcNow">In seconds since 1970.</param>
    /// <param name="offset">0 for the first event.</param>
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

    /// <summary>A method that is called when displayed data has changed. Its arguments are null if all of the data has changed.</summary>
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
