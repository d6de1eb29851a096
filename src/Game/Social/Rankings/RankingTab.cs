namespace Pellorin.Social;

/// <summary>A board, as the rules describe it.</summary>
public class RankingTab
{
    public enum Types
    {
        none = -1, like, xp, league, tribe, vandrel_free, vandrel_paid, custom_5, custom_6, custom_7, custom_8, custom_9, ship, lumbrin,
    }

    public RankingTab()
    {
    }

    /// <param name="map">Of the rules.</param>
    public RankingTab(OrderedDictionary<string, Variant> map)
    {
        type = Enum.Parse<Types>(map["type"].AsString);
        (index, minLength, length, nears) = (map["index"].AsInt, map["minLength"].AsInt, map["length"].AsInt, map["nears"].AsInt);
        (board, icon) = (map["board"].AsString, map["icon"].AsString);
    }

    public Types type { get; protected init; } = Types.none;

    /// <summary>Of the view that shows it.</summary>
    public int index { get; protected init; }

    /// <summary>With fewer entries there is nothing to show.</summary>
    public int minLength { get; protected init; }

    public int length { get; protected init; }

    /// <summary>Entries around the player's own.</summary>
    public int nears { get; protected init; }

    /// <summary>The server's name for it.</summary>
    public string board { get; protected init; } = "";

    public string icon { get; protected init; } = "";

    public override string ToString() =>
        $"type: {type}, index: {index}, length: {length}, nears: {nears}, board: {board}, icon: {icon}";
}
