using System.Net;

namespace Pellorin.Social;

/// <summary>Chooses the tribe's next ship.</summary>
public static class CoopShipChooseController
{
    public delegate void ShipChooseHandler(NetworkResult result);

    /// <summary>It belongs to no session: whoever listens stops when he goes.</summary>
    public static event ShipChooseHandler? OnShipChoose;

    /// <returns>Whether the tribe has the ship now.</returns>
    public static async Task<bool> SendShipChooseRequest(string proposalId)
    {
        var result = await SendRequestWrapper.SendAsync(AppController.instance!.baseURL + AppConfig.DEF_COOP_CHOOSE,
            Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["proposalId"] = proposalId }), Request.RequestType.POST, reloadOnServerFailure: true);
        if (result.response == HttpStatusCode.OK || IsInForSeenErrors(result.response))
            OnShipChoose.Raise(handler => handler(result));
        else
            Qeltlogger.LogWarning($"Choose coop ship response is unforeseen. Network response is: {result.response}");
        return result.response == HttpStatusCode.OK;
    }

    /// <summary>Somebody was faster: in this tribe, or in another one.</summary>
    public static bool IsInForSeenErrors(HttpStatusCode status) => status is HttpStatusCode.NotAcceptable or HttpStatusCode.Conflict;
}
