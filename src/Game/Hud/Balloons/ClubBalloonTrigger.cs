namespace Pellorin.Hud;

/// <summary>Shows a balloon with a gem above the friends' club while the player can collect a reward for an invited friend.</summary>
public sealed class ClubBalloonTrigger(Club club) : FactoryBalloonTrigger(club)
{
    public bool hasInviteeReward => !TrainingManager.IsLocked
        && club.invitees.Exists(invitee => invitee.InvitedPlayerPhase - invitee.InvitationRewardCollectPhase >= 1);

    protected override Task OnCreated()
    {
        club.DataUpdate += Club_DataUpdateHandler;
        if (TrainingManager.instance is { } training)
            training.LoadComplete += TrainingManager_LoadCompleteHandler;
        // Do not call the base method. It would let the balloon react to selection and edit mode, which do not affect this balloon.
        return Task.CompletedTask;
    }

    protected override void OnDestroyed()
    {
        TrainingManager.instance?.LoadComplete -= TrainingManager_LoadCompleteHandler;
        base.OnDestroyed();
    }

    void Club_DataUpdateHandler(Club sender)
    {
        if (_player.level < club.unlockLevel)
            return;
        if (hasInviteeReward)
            ShowBalloon();
        else
            DestroyRenderer();
    }

    void TrainingManager_LoadCompleteHandler(DravelObject sender)
    {
        TrainingManager.instance?.LoadComplete -= TrainingManager_LoadCompleteHandler;
        if (_player.level >= club.unlockLevel && hasInviteeReward)
            ShowBalloon();
    }

    void ShowBalloon()
    {
        thumbnails.Clear();
        thumbnails.Add(Resource.Type.gem);
        InstantiateRenderer();
    }
}
