namespace Pellorin.LocalServer;

/// <summary>A message that comes into everybody's inbox in his first days.</summary>
/// <param name="After">Seconds since his first visit.</param>
/// <param name="Key">The key of its text, or what the kind of message wants in its place.</param>
/// <param name="Goods">Such as "3 gem"; empty for most.</param>
/// <param name="Texts">By language, where the game shows the text as it is.</param>
public sealed record Greeting(ServerMessageManager.MessageType Type, int After, string Sender, string Icon, string Key, string Link,
    IReadOnlyDictionary<string, int> Goods, IReadOnlyDictionary<string, string> Texts)
{
    public string? In(string? language) => Texts.GetValueOrDefault(language ?? "") ?? Texts.GetValueOrDefault("en_US");
}
