namespace Pellorin.Social;

/// <summary>
/// The definition of a ranking in the game rules, such as its name and length. Each ranking has a tab on the rankings screen.
/// </summary>
public class RankingTab
{
    public enum Types
    {
        none = -1, like, xp, league, tribe, vandrel_free, vandrel_paid, custom_5, custom_6, custom_7, custom_8, custom_9, ship, lumbrin,
    }

    public RankingTab()
    {
    }

    /// <summary>Creates a ranking from its definition in the game rules.</summary>
    public RankingTab(OrderedDictionary<string, Variant> map)
    {
        type = Enum.Parse<Types>(map["type"].AsString);
        (index, minLength, length, nears) = (map["index"].AsInt, map["minLength"].AsInt, map["length"].AsInt, map["nears"].AsInt);
        (board, icon) = (map["board"].AsString, map["icon"].AsString);
    }

    public Types type { get; protected init; } = Types.none;

    /// <summary>The index of the view on the rankings screen that displays this ranking.</summary>
    public int index { get; protected init; }

    /// <summary>The minimum number of entries. If the ranking has fewer, the tab shows a message instead.</summary>
    public int minLength { get; protected init; }

    public int length { get; protected init; }

    /// <summary>
    /// The number of displayed entries on each side of the player's own entry, if that entry is not among the first <see cref="length"/>.
    /// </summary>
    public int nears { get; protected init; }

    /// <summary>The name of this ranking in requests to the server, and the end of the text key "rankings_..." for its tab.</summary>
    /// <remarks>In requests for the ranking of the player's league, the number of the league follows the name.</remarks>
    public string board { get; protected init; } = "";

    public string icon { get; protected init; } = "";

    public override string ToString() =>
        $"type: {type}, index: {index}, length: {length}, nears: {nears}, board: {board}, icon: {icon}";
}
