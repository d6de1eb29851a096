using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Receives live news of the ship race, in which tribes compete at loading ships.</summary>
/// <remarks>The news is about the ships that the tribes choose and complete, and about the rewards at the end.</remarks>
public sealed class CoopDataChatController : DataChatController, IChatWatchdogProvider
{
    readonly CoopManager manager;

    public CoopDataChatController(CoopManager manager)
    {
        this.manager = manager;
        chatType = SubChannelType.CoopData;
        Subscribe();
        manager.OnCoopDataUpdated += UpdateChatState;
        manager.OnCoopStateChange += _ => UpdateChatState();
    }

    public event ChatEvent.CoopRewardDataReceivedHandler? OnCoopRewardReceived;
    public event ChatEvent.NewChosenShipProposalDataReceivedHandler? OnNewChosenShipProposalReceived;
    public event ChatEvent.AccomplishedShipProposalDataReceivedHandler? OnAccomplishedShipProposalReceived;

    public void OnCoopDataReceived(ChatEvent.CoopDataArgs args)
    {
        if (args.chatTopic == GetChatTopic())
            ProcessChatMessage(args);
    }

    /// <summary>
    /// Requests the current data of the harbor, the tribe and the ship race after the game has connected to the message broker.
    /// </summary>
    /// <remarks>Messages may have been missed while the connection was lost.</remarks>
    public void OnMqttConnected()
    {
        Qeltlogger.LogInfo("Mqtt reconnected. Will refresh coop and coop ship states.");
        Harbor.PullData(null);
        Player.instance!.tribe?.ScheduleTribeDataRequest();
        manager.GetCurrentCoop();
    }

    void ProcessChatMessage(ChatEvent.CoopDataArgs args)
    {
        var news = args.coopNotification;
        if (news.CoopReward != null)
        {
            OnCoopRewardReceived.Raise(handler => handler(this, args));
            Qeltlogger.LogInfo($"coop notification = > reward = {news.CoopReward}");
        }
        if (news.NewChosenShipProposal != null)
        {
            OnNewChosenShipProposalReceived.Raise(handler => handler(this, args));
            Qeltlogger.LogInfo($" coop new chosen ship proposal = {news.NewChosenShipProposal} new chosen ship data = "
                + $"{news.NewChosenShipData} accomplished proposal = {news.AccomplishedShipProposal}");
        }
        if (news.AccomplishedShipProposal != null)
        {
            OnAccomplishedShipProposalReceived.Raise(handler => handler(this, args));
            Qeltlogger.LogInfo($" accomplished proposal = {news.AccomplishedShipProposal}");
        }
    }

    void UpdateChatState() => SwitchTopic(manager.ShouldListenToCoopEvents() ? manager.coop.data.Id : 0).LogFailure(this);
}
