using System.Net.NetworkInformation;

namespace Pellorin.Protocol;

/// <summary>Tells whether the server in use can be reached, within a few seconds. Nothing in the game uses it.</summary>
public sealed class PingTester
{
    const float pingTimeOut = 9; // seconds

    float remainingPingTime;
    Action<bool> callback = _ => { };
    Task<NetworkResult>? ping;

    /// <summary>This device is in some network; whether that leads anywhere, only a ping can tell.</summary>
    public static bool connected => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Tells at once whether there is a network, and sends the ping.</summary>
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

    /// <summary>For each frame, until the ping has been answered or the time is up.</summary>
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
