using System.Net.NetworkInformation;

namespace Pellorin.Protocol;

/// <summary>Tests whether the current server can be reached within a few seconds. Nothing in the game uses it.</summary>
public sealed class PingTester
{
    const float pingTimeOut = 9; // Seconds.

    float remainingPingTime;
    Action<bool> callback = _ => { };
    Task<NetworkResult>? ping;

    /// <summary>Whether this device is connected to a network. Only a ping shows whether the server can be reached through it.</summary>
    public static bool connected => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Sends the ping, and immediately reports whether the device is connected to a network.</summary>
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

    /// <summary>Checks whether the ping was answered or the time is over. Must be called in every frame until then.</summary>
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
