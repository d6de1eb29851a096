namespace Pellorin.LocalServer;

/// <summary>A message that every new player receives in the inbox during the first days.</summary>
/// <param name="After">The time since the player's first visit, in seconds.</param>
/// <param name="Key">The key of the message's text, or another value that the message type needs instead.</param>
/// <param name="Goods">The gifts in the message, such as 3 gems. Empty for most messages.</param>
/// <param name="Texts">The message's texts by language, for message types whose text the game does not translate.</param>
public sealed record WelcomeMessage(ServerMessageManager.MessageType Type, int After, string Sender, string Icon, string Key, string Link,
    IReadOnlyDictionary<string, int> Goods, IReadOnlyDictionary<string, string> Texts)
{
    public string? In(string? language) => Texts.GetValueOrDefault(language ?? "") ?? Texts.GetValueOrDefault("en_US");
}
