using System.Text.Json;
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

/// <summary>Defines the packs that players can buy in the store, for gems or for real money.</summary>
/// <remarks>
/// All packs are in one table. The game reads them from the game rules, and those for real money also from the JavaScript program.
/// The server itself uses the rules.
/// </remarks>
static class Packs
{
    const string Bundle = "bundle";

    public static void AddTo(Script rules, Table table)
    {
        var (bundles, packs) = (table.Rows.FindAll(IsBundle), table.Rows.FindAll(row => !IsBundle(row)));

        // Returns 0 without a sale, 1 while packs for real money are cheaper, and 2 while they contain more gems.
        rules.Formula("running_sale",
            If(Var("_timestamp") % Var("store.saleInterval") >= Var("store.saleLength"), Return(0)),
            Return(Floor(Var("_timestamp") / Var("store.saleInterval")) % 2 + 1));

        rules.Instances.Find(instance => instance.Name == "store")!
            .Set("packs_by_discount",
                [Let("percent", Max(Var("globalDiscount"), Var("@bundleDiscountForUser"))), .. ReturnPacks(packs)])
            .Set("bundlePacks", [Let("percent", Var("discountAmount")), .. ReturnPacks(bundles)])
            .Set("bundleDiscountForUser", If(Call("running_sale").Is(1), Return(Var("@saleDiscount"))), Return(0))
            .Set("specialBundleDiscountForUser", 0)
            .Set("singleUseBundlePacksList",
                ListOf([.. table.Rows.Where(row => row["once"] == "yes").Select(row => MapOf(("bundle", row["key"])))]))
            .Set("bonusItems",
                If(Call("running_sale").Is(2), Return(ListOf([.. packs.Where(IsPaid)
                    .Select(row => MapOf(("key", row["key"]), ("value", Var("@saleBonus"))))]))),
                Return(ListOf()))
            .Check("OnExchange", Foreach("pack", PacksWithoutSale(packs), If(Var("pack.key").Is(Var("key")),
                Let("cost", Var("pack.cost")),
                If(Call("amount_of", ("name", Var("cost.name"))) < Var("cost.value"), Return(false)),
                If((Var("pack.room") > 0) & (Var("_player.storageCurrentCapacity") + Var("pack.room") > Var("_player.storageMaxCapacity")),
                    Return(false)))))
            .Event("OnExchange", Foreach("pack", PacksWithoutSale(packs), If(Var("pack.key").Is(Var("key")),
                Let("taken", Give(ListOf(Var("pack.cost")), -1)),
                Let("given", Give(Var("pack.outcome"), 1)))))
            .Event("OnPaid", Let("given", Give(ListOf(MapOf(("name", Var("name")), ("value", Var("count")))), 1)));
    }

    /// <summary>
    /// Returns a JavaScript constant with the packs that are sold for real money, and with settings of the store, such as the length of a
    /// sale.
    /// </summary>
    public static string ToScript(Table table, Table singles) => "const Catalogue = " + JsonSerializer.Serialize(new
    {
        terms = singles.Rows.Where(row => row["instance"] == "store")
            .ToDictionary(row => row["attribute"],
                row => char.IsDigit(row["value"][^1]) ? double.Parse(row["value"]) : Cell.Seconds(row["value"])),
        packs = table.Rows.Where(IsPaid).Select(row => new
        {
            key = row["key"],
            type = "purchase",
            icon = row["icon"],
            cost = Items(row["cost"])[0],
            outcome = Items(row["outcomes"]),
        }),
    }) + ";\n";

    /// <summary>Returns a pack that is sold for real money, with its current price and contents for the player.</summary>
    /// <returns>The pack, or null if no pack with this key is sold for real money.</returns>
    public static StorePack? Find(Account account, string key)
    {
        var discount = account.Ask("bundleDiscountForUser", "store");
        var packs = new StorePacks(account.Ask("packs_by_discount", "store", ("globalDiscount", 0)).AsMap!);
        packs.AddRange(new StorePacks(account.Ask("bundlePacks", "store", ("discountAmount", discount)).AsMap!));
        var pack = packs.Find(pack => pack.key == key && pack.type == StorePack.Type.purchase);
        foreach (var item in account.Ask("bonusItems", "store").AsMap!.Values)
            if (item.AsMap!["key"].AsString == key)
                pack?.outcomes.ForEach(outcome => outcome.bonus = item.AsMap["value"].AsFloat);
        return pack;
    }

    static bool IsBundle(Table.Row row) => row["type"] == Bundle;

    static bool IsPaid(Table.Row row) => row["type"] != "exchange";

    static Statement[] ReturnPacks(List<Table.Row> rows) =>
        [If(Var("percent") > 0, Return(ListOf([.. rows.Select(row => Pack(row, isOnSale: IsPaid(row)))]))), Return(PacksWithoutSale(rows))];

    static Expression PacksWithoutSale(List<Table.Row> rows) => ListOf([.. rows.Select(row => Pack(row, isOnSale: false))]);

    static Expression Pack(Table.Row row, bool isOnSale)
    {
        var (cost, outcomes) = (Items(row["cost"])[0], Items(row["outcomes"]));
        var price = isOnSale ? Round(Var("percent") * (-cost.value / 100) + cost.value) : cost.value;
        List<(string?, Expression)> pack =
        [
            ("key", row["key"]), ("type", IsPaid(row) ? "purchase" : "exchange"), ("icon", row["icon"]),
            ("cost", MapOf(("name", cost.name), ("value", price))),
            ("outcome", ListOf([.. outcomes.Select(item => MapOf(("name", item.name), ("value", item.value)))])),
            ("room", outcomes.Where(item => ((Resource.Type)item.type).isStorageResource).Sum(item => item.value)),
        ];
        if (isOnSale)
            pack.AddRange([("oldcost", MapOf(("name", cost.name), ("value", cost.value))), ("discount", Var("percent") / 100)]);
        return MapOf([.. pack]);
    }

    static Expression Give(Expression list, int times) => Call("give", ("list", list), ("reason", "StorePackageConsume"), ("times", times));

    static List<Item> Items(string cell) => [.. cell.Split(',', StringSplitOptions.TrimEntries)
        .Select(item => item.Split(' ')).Select(item => new Item(item[1], (int)Enum.Parse<Resource.Type>(item[1]), int.Parse(item[0])))];

    /// <summary>A number of items of the same type, such as 30 gems.</summary>
    /// <remarks>The game rules identify the item type by its name, and the JavaScript program by its number.</remarks>
    sealed record Item(string name, int type, int value);
}
