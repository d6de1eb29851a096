/*
 * Connects one invited player's record with a button for each phase. SetData translates the
 * record's two counters, phases completed and phases collected, into the state of the buttons.
 * CollectRewards grants the gems, advances the collected counter in the shared record and calls
 * SetData again, so the buttons always follow from the record.
 */
namespace Pellorin.Social;

/// <summary>A row that displays a player who was invited to the game, and the rewards for that player's progress.</summary>
public sealed class InviteeListItemRenderer : BaseItemRenderer
{
    readonly TextLocalization playerName = new();
    readonly List<InviteeButtonRenderer> buttonList =
        [.. Enumerable.Range(0, InviteeRewardData.rewardListCount).Select(_ => new InviteeButtonRenderer())];
    InviteeRewardData? invitee;

    public static SceneObject Build()
    {
        var row = new InviteeListItemRenderer();
        return Kit.RowCard(row, [Kit.Texts(row.playerName), .. row.buttonList.Select(InviteeButtonRenderer.Build)]);
    }

    public InviteeRewardData? GetData() => invitee;

    public override void SetData(object data)
    {
        invitee = data as InviteeRewardData;
        // Data of another type leaves the old content on display, but invitee is now null, so
        // CollectRewards ignores clicks.
        if (invitee == null)
            return;
        var player = invitee.invitedPlayer;
        playerName.SetText(false, player.Name.AsName());
        // Buttons count phases from 1, the list from 0. With 2 phases completed and 1 collected,
        // button 1 is collected, button 2 is ready and button 3 is not reached.
        foreach (var (index, button) in buttonList.Index())
            button.SetData(new(index + 1, index < player.InvitedPlayerPhase, index < player.InvitationRewardCollectPhase,
                invitee.rewardCountList[index]));
    }

    protected override Task OnCreated()
    {
        buttonList.ForEach(button => button.Collect += CollectRewards);
        return base.OnCreated();
    }

    /// <summary>Collects the given reward for an invited player's progress, and all earlier rewards that are not collected yet.</summary>
    void CollectRewards(InviteeButtonRenderer sender, InviteePlayerButtonData reward)
    {
        if (invitee?.invitedPlayer is not { } player || !reward.achived || reward.buttonIndex > player.InvitedPlayerPhase)
            return;
        // The counter of collected phases is also the index of the next reward. If it is 1 and the
        // player clicks button 3, the loop grants the rewards at indices 1 and 2.
        for (var phase = player.InvitationRewardCollectPhase; phase < reward.buttonIndex; phase++)
        {
            var gems = invitee.rewardCountList[phase];
            _player.AddPearl(gems, Player.ResourceUpdateEvent.InviteReward, "invitee");
            GUIAnimator.AchieveOneByOne(Resource.Type.gem, gems, buttonList[phase].Transform.Position, 1.5f);
            // The event names the friend but no phase, so it has to be sent once for each reward.
            _networkManager.Tell("OnInviteRewardCollect", ("relationId", player.Id));
            AnalyticController.Instance.LogEvent("InviteeRewardCollected");
        }
        player.InvitationRewardCollectPhase = Math.Max(player.InvitationRewardCollectPhase, reward.buttonIndex);
        SetData(invitee);
        _sceneManager.mapElements.Get<Club>(MapElement.Type.club)?.FireUpdateEvent();
    }
}
