namespace Pellorin.Messaging;

/// <summary>Receives live data of a ship at the harbor from the message broker.</summary>
public class ShipDataChatController : DataChatController
{
    /// <summary>The harbor of the current city, or null if the city has none.</summary>
    public static Harbor? harbor => SceneManager.instance?.mapElements.Get<Harbor>(MapElement.Type.harbor);
}
