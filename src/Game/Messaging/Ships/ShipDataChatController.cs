namespace Pellorin.Messaging;

/// <summary>What is told of a ship in the harbor.</summary>
public class ShipDataChatController : DataChatController
{
    /// <summary>Null in a city without one.</summary>
    public static Harbor? harbor => SceneManager.instance?.mapElements.Get<Harbor>(MapElement.Type.harbor);
}
