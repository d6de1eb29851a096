using System.Net.NetworkInformation;

namespace Pellorin.Protocol;

/// <summary>Tests whether the current game server can be reached within a few seconds.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class PingTester
{
    const float pingTimeOut = 9; // In seconds.

    float remainingPingTime;
    Action<bool> callback = _ => { };
    Task<NetworkResult>? ping;

    /// <summary>Whether this device is connected to a network, which does not mean that the game server can be reached.</summary>
    public static bool connected => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Sends a request to the game server, to test whether the server can be reached.</summary>
    /// <param name="callback">
    /// Called immediately with whether this device is connected to a network, and later, by <see cref="PingTest"/>, with whether the server
    /// has answered.
    /// </param>
    public void Init(Action<bool> callback)
    {
        this.callback = callback;
        remainingPingTime = pingTimeOut;
        ping = HttpRequestManager.SendRequest(
            new Request(AppController.instance!.baseURL + AppConfig.DEF_SYNC_TIME, [], null, null, Request.RequestType.POST,
                Request.ContentType.PARAMETERS, sendReloadOnServerFailure: false),
            TimeSpan.FromSeconds(pingTimeOut), GameManager.CurrentSessionGuid);
        ConnectionResult(connected);
    }

    /// <summary>Passes the result of the test to the callback if the server has answered or the time limit has passed.</summary>
    /// <remarks>Must be called in every frame until then.</remarks>
    public void PingTest()
    {
        remainingPingTime -= App.DeltaTime;
        if (ping is { IsCompletedSuccessfully: true, Result.status: NetworkResult.NetworkResultStatus.Ok })
            ConnectionResult(true);
        if (remainingPingTime <= 0)
            ConnectionResult(false);
    }

    void ConnectionResult(bool isConnected) => callback(isConnected);
}
