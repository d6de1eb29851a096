using System.Net;

namespace Pellorin.Social;

/// <summary>Signs the player's tribe up for the next ship race, in which tribes compete at loading ships.</summary>
public static class CoopEnrollController
{
    public delegate void CoopEnrollHandler(NetworkResult result);

    /// <summary>Raised when the server has signed the player's tribe up for the next ship race.</summary>
    /// <remarks>The event is static, so subscribers must unsubscribe when they are destroyed.</remarks>
    public static event CoopEnrollHandler? OnCoopEnroll;

    /// <summary>
    /// Asks the server to sign the player's tribe up for the next ship race, and reports to the callback whether the server has done so.
    /// </summary>
    public static void SendCoopEnrollRequest(Action<bool> answered)
    {
        Qeltlogger.LogInfo(">>>>> Coop enroll request sent <<<<<");
        SendRequestWrapper.Send(AppController.instance!.baseURL + AppConfig.DEF_COOP_ENROLL, "", result =>
        {
            var isEnrolled = result.response == HttpStatusCode.OK;
            if (isEnrolled)
            {
                Qeltlogger.LogInfo(">>>>> Coop enroll request accepted <<<<<");
                OnCoopEnroll.Raise(handler => handler(result));
            }
            else
                Qeltlogger.LogWarning($"Could not enroll coop event. Network response is: {result.response}");
            answered(isEnrolled);
        }, Request.RequestType.POST, reloadOnServerFailure: true);
    }
}
