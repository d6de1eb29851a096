namespace Pellorin.Players;

/// <summary>Gives back the items that the server returns after a batch of game events.</summary>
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
