namespace Pellorin.Trade;

/// <summary>Chooses the character that appears as the customer of an order.</summary>
/// <remarks>
/// The same order always gets the same character, except at player level 1: there, the first customer on an empty board is always the first
/// character.
/// </remarks>
public static class OrderCharacterBuilder
{
    public static OrderCharacter Create(Order order)
    {
        var characters = AppController.instance!.assetsData.characters;
        var isFirst = Player.instance is { level: 1, currentOrderCharacters.Count: 0 };
        return new(characters[isFirst ? 0 : (int)(order.id % characters.Length)], order);
    }
}
