namespace Pellorin.Trade;

/// <summary>Chooses who comes with an order. The same order always brings the same customer.</summary>
public static class OrderCharacterBuilder
{
    public static OrderCharacter Create(Order order)
    {
        var characters = AppController.instance!.assetsData.characters;
        var isFirst = Player.instance is { level: 1, currentOrderCharacters.Count: 0 };
        return new(characters[isFirst ? 0 : (int)(order.id % characters.Length)], order);
    }
}
