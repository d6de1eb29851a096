namespace Pellorin.Players;

/// <summary>Adds items to the player's warehouse when the server returns them in its response to the player's actions.</summary>
public sealed class StorageManager
{
    public StorageManager() => NetworkManager.instance!.EventsReceived += NetworkManager_EventsReceivedHandler;

    static void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args)
    {
        foreach (var returned in args.data?.UnusedRequirements ?? [])
        {
            var requirement = new Requirement(returned);
            Player.instance!.AddResource(requirement, Player.ResourceUpdateEvent.UnusedRequirements, "");
            Player.instance.UpdateGUI(requirement.product.type);
        }
    }
}
