/*
 * Subscribes to network events in OnLoaderKilled, then keeps the latest server message and shows
 * it in a popup when the screen is free.
 */
using Pellorin.Protocol;
using Pellorin.Ui;

namespace Pellorin.Core;

/// <summary>Shows the messages that the server attaches to its answers to game events.</summary>
public sealed class ServerMessageManager : LoadingStateHandler
{
    InboxMessage? message;

    protected override Task OnLoaderKilled()
    {
        _networkManager.EventsReceived += NetworkManager_EventsReceivedHandler;
        return base.OnLoaderKilled();
    }

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args)
    {
        if (args.data?.ServerMessage is not { } received)
            return;
        // Must be set before the call below, because ShowMessage reads the field only when it
        // runs.
        message = received;
        ScreenController.instance!.CallWhenScreenIsFree(ShowMessage);
    }

    void ShowMessage() =>
        _popupManager.Add(PopupManager.PopupType.serverMessage, new Dictionary<string, object> { ["inboxMessage"] = message! });
}
