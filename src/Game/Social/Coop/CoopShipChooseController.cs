using System.Net;

namespace Pellorin.Social;

/// <summary>Requests the next ship for the player's tribe in the ship race.</summary>
public static class CoopShipChooseController
{
    public delegate void ShipChooseHandler(NetworkResult result);

    /// <summary>
    /// Raised when the server has assigned a ship to the player's tribe, or has refused because another member or tribe was faster.
    /// </summary>
    /// <remarks>The event is static, so subscribers must unsubscribe when they are destroyed.</remarks>
    public static event ShipChooseHandler? OnShipChoose;

    /// <summary>
    /// Asks the server to assign the ship with the given id to the player's tribe, and returns whether the tribe has received the ship.
    /// </summary>
    public static async Task<bool> SendShipChooseRequest(string proposalId)
    {
        Qeltlogger.LogInfo(">>>>> Ship Choose request sent <<<<<");
        var result = await SendRequestWrapper.SendAsync(AppController.instance!.baseURL + AppConfig.DEF_COOP_CHOOSE,
            Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["proposalId"] = proposalId }), Request.RequestType.POST,
            reloadOnServerFailure: true);
        if (result.response == HttpStatusCode.OK || IsInForSeenErrors(result.response))
            OnShipChoose.Raise(handler => handler(result));
        else
            Qeltlogger.LogWarning($"Choose coop ship response is unforeseen. Network response is: {result.response}");
        return result.response == HttpStatusCode.OK;
    }

    /// <summary>
    /// Whether the status code means that another tribe has taken the requested ship, or that another member has already chosen a ship for
    /// the tribe.
    /// </summary>
    public static bool IsInForSeenErrors(HttpStatusCode status) => status is HttpStatusCode.NotAcceptable or HttpStatusCode.Conflict;
}
