using Pellorin.Engine;
using Pellorin.Protocol;

namespace Pellorin.Buildings;

/// <summary>The friends' building.</summary>
public sealed class Club : Building
{
    BuildingEvent.InviteeDataUpdateHandler? dataUpdate;

    public event BuildingEvent.InviteeDataUpdateHandler? DataUpdate
    {
        add => Subscribers.AddOnce(ref dataUpdate, value);
        remove => Subscribers.Remove(ref dataUpdate, value);
    }

    public List<InvitedPlayerRecord> invitees { get; private set; } = [];

    /// <summary>The server has told who the invitees are; before that the list is empty.</summary>
    public bool HasData { get; private set; }

    public void UpdateData(FriendListData data)
    {
        invitees = data.InvitedPlayers;
        HasData = true;
        dataUpdate.Raise(handler => handler(this));
    }
}
