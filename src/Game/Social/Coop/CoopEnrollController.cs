using System.Net;

namespace Pellorin.Social;

/// <summary>Puts the tribe down for the next race.</summary>
public static class CoopEnrollController
{
    public delegate void CoopEnrollHandler(NetworkResult result);

    /// <summary>The server has agreed. It belongs to no session: whoever listens stops when he goes.</summary>
    public static event CoopEnrollHandler? OnCoopEnroll;

    /// <param name="answered">Called with whether the server has agreed.</param>
    public static void SendCoopEnrollRequest(Action<bool> answered) => SendRequestWrapper.Send(
        AppController.instance!.baseURL + AppConfig.DEF_COOP_ENROLL, "", result =>
        {
            var isEnrolled = result.response == HttpStatusCode.OK;
            if (isEnrolled)
                OnCoopEnroll.Raise(handler => handler(result));
            else
                Qeltlogger.LogWarning($"Could not enroll coop event. Network response is: {result.response}");
            answered(isEnrolled);
        }, Request.RequestType.POST, reloadOnServerFailure: true);
}
