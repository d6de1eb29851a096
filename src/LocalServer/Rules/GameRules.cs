using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

/// <summary>Creates the game rules from the text tables in a folder.</summary>
/// <remarks>
/// In tables whose first column is "kind", each row is an instance, the table's name is its model, and each other column is an attribute.
/// So a new column or table of this form needs no code here.
/// </remarks>
static partial class GameRules
{
    const string Version = "9.0";

    public static Script Read(string folder)
    {
        var rules = NewRules(Version);
        var tables = Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal)
            .Select(path => new Table(path)).ToDictionary(table => table.Name);
        foreach (var row in tables["constants"].Rows)
            rules.Constant(row["constant"], row["value"]);

        var defaults = tables["defaults"].Rows.ToLookup(row => row["model"]);
        foreach (var table in tables.Values.Where(table => table.Columns[0] == "kind"))
            AddKinds(rules, table, (buildings.Contains(table.Name) ? defaults["building"] : []).Concat(defaults[table.Name]));
        foreach (var row in tables["singles"].Rows)
            SetAttribute(FindOrAdd(rules, row["instance"]), row, row["attribute"], row["value"]);
        AddLevels(FindOrAdd(rules, "player"), tables["levels"]);
        foreach (var table in tables.Values.Where(table => table.Name.Contains('.')))
            AddList(rules, table);

        AddFormulas(rules, tables["answers"], tables["extensionPositions"], tables["levels"].Rows.Count);
        AddBuildings(rules, tables["animalLevels"]);
        AddPlayer(rules);
        AddRewards(rules, tables["achievements"], tables["dailyRewards"], tables["gifts"]);
        AddTribe(rules, tables["product"]);
        AddCoop(rules, tables["chests"]);
        AddTradeShip(rules);
        Packs.AddTo(rules, tables["packs"]);
        AddTrade(rules);
        return rules;
    }

    static void AddKinds(Script rules, Table table, IEnumerable<Table.Row> defaults)
    {
        foreach (var row in table.Rows)
        {
            var instance = rules.Instance(row["kind"], table.Name);
            foreach (var common in defaults)
                SetAttribute(instance, common, common["attribute"], common["value"]);
            foreach (var column in table.Columns.Skip(1))
                SetAttribute(instance, row, column, row[column]);
        }
    }

    static void AddLevels(Instance player, Table levels)
    {
        foreach (var column in levels.Columns.Where(column => column != "level"))
        {
            var name = column.Replace("[]", "");
            foreach (var row in levels.Rows)
                SetAttribute(player, row, column.Replace(name, name + row["level"]), row[column]);
            player.Set(name, Let("row", Min(Var("_player.level"), levels.Rows.Count)), Return(Var($"@{name}[row]")));
        }
    }

    /// <summary>Adds a list to the game rules from a table whose name has the form "instance.attribute".</summary>
    /// <remarks>Each row becomes a map, and "-" an empty text.</remarks>
    static void AddList(Script rules, Table table)
    {
        var (instance, attribute) = (table.Name.Split('.')[0], table.Name.Split('.')[1]);
        FindOrAdd(rules, instance).Set(attribute, ListOf([.. table.Rows
            .Select(row => MapOf(
                [.. table.Columns.Select(column => ((string?)column, row[column] == "-" ? "" : Cell.Value(row[column])))]))]));
    }

    static Instance FindOrAdd(Script rules, string name) =>
        rules.Instances.Find(instance => instance.Name == name) ?? rules.Instance(name);

    static void SetAttribute(Instance instance, Table.Row row, string column, string text)
    {
        try
        {
            Cell.Set(instance, column, text);
        }
        catch (Exception error) when (error is FormatException or IndexOutOfRangeException or OverflowException)
        {
            throw row.Error($"\"{text}\" is no value for {column}");
        }
    }
}
