/*
 * Checks item types, their prices and counts, and the requirements for producing them. The player
 * is initialized before each test, because counts and unlock levels come from the player, while
 * prices and production come from the rules in PlayerTest. A Product reads both through its name,
 * and Requirements combine several items into a sum, a price in gems and the answer whether the
 * player has enough.
 */
namespace Pellorin.Players;

public class ResourceTests : PlayerTest
{
    /// <summary>
    /// Stands for a factory of a given type, without the building data that a real one has.
    /// </summary>
    sealed class Factory : Factory2
    {
        public Factory(MapElement.Type kind) => type = kind;
    }

    public ResourceTests() => Player.Init(NewData());

    /// <summary>The first and the last item type of each family, and exceptions between them.</summary>
    [Theory]
    [InlineData("none", "")]
    [InlineData("gem achievement", "isGUI")]
    [InlineData("wheatReq ironReq", "isReq")]
    [InlineData("caravansaryBoostHours", "isGUI")]
    [InlineData("axe trowel hammer", "isRandomItem isStorageResource")]
    [InlineData("basketry wagon", "isTool")]
    [InlineData("carrot iceEel", "isProduct isStorageResource")]
    [InlineData("carrotJuice carrotSoup fishSoup", "isProduct")]
    [InlineData("rank1RewardToken allAchievementsRewardToken", "isProduct isToken")]
    public void Item_types_belong_to_families(string names, string families)
    {
        // The families are boolean properties, read by reflection. Order sorts their names, so the
        // expected texts must be alphabetical.
        foreach (var item in names.Split(' ').Select(name => new Product(name)))
            Assert.Equal(families, string.Join(" ", typeof(Product).GetProperties()
                .Where(property => property.Name is "isGUI" or "isReq" or "isRandomItem" or "isTool" or "isProduct" or "isStorageResource"
                    or "isToken")
                .Where(property => (bool)property.GetValue(item)!).Select(property => property.Name).Order()));
    }

    [Theory]
    [InlineData("carrot", Resource.Type.carrot, "carrot")]
    [InlineData("Carrot", Resource.Type.none, "Carrot")]
    [InlineData("wheat", Resource.Type.none, "wheat")]
    [InlineData(null, Resource.Type.none, "")]
    [InlineData("601", Resource.Type.carrot, "601")]
    [InlineData(601, Resource.Type.carrot, "carrot")]
    [InlineData(408, (Resource.Type)408, "408")]
    public void Items_are_created_from_names_and_numbers(object? made, Resource.Type type, string name)
    {
        // Names are case-sensitive, and an unknown one gives the type none but keeps its text. A
        // number in a text finds the type and also stays as the name, while a real number gets the
        // name of its type. 408 has no name, so its digits are used.
        var item = made is int number ? new Resource(number) : new Resource((string?)made);
        Assert.Equal((type, name), (item.type, item.name));
    }

    [Fact]
    public void Item_types_are_found_by_name_and_by_number_range()
    {
        Assert.Equal([Resource.Type.caravansaryBoostHours, Resource.Type.axe], Resource.GetTypeRange(400, 403));
        // Here an unknown name throws, whereas the constructor accepts it.
        Assert.Throws<ArgumentException>(() => Resource.GetType("wheat"));
    }

    [Theory]
    [InlineData("money", 1, 100)]
    [InlineData("gem", int.MaxValue, 3)]
    [InlineData("xp", 0, 3)]
    [InlineData("currency", 0, int.MaxValue)]
    [InlineData("wheatReq", 0, 0)]
    [InlineData("sickle", 0, 0)]
    [InlineData("axe", 50, 0)]
    [InlineData("carrot", 5, 10)]
    public void Items_have_a_price_and_a_count(string name, int price, int count)
    {
        // Money, gems and xp take their counts from the player's own values, and carrots from the
        // storage. Only axe and carrot have a price in the rules; the other prices do not come
        // from them.
        var item = new Product(name);
        Assert.Equal((price, count), (item.price, item.numAvailables));
        Assert.Equal(price, item.getVariable("price").AsInt);
    }

    [Fact]
    public void The_rules_define_how_an_item_is_produced()
    {
        var soup = new Product("carrotSoup");
        // The cost of 3 becomes a requirement for money and comes first. The parts follow in the
        // order of the rules.
        Assert.Equal("money 3, carrot 2, turnip 1, axe 1",
            string.Join(", ", soup.requirements.Select(part => $"{part.name} {part.count}")));
        Assert.Same(soup.requirements, soup.requirements);
        // 100 for the soup, 10 for the carrots and 20 for the turnip. The time of a part counts
        // once, even though two carrots are needed.
        Assert.Equal(130, soup.totalProductionTime); // The axe adds no time, because it is a material that the player finds.
        // Mill and cow both produce carrots, and the mill is found first. No factory lists the
        // soup.
        Assert.Equal((MapElement.Type.mill, MapElement.Type.none), (new Product("carrot").factory, soup.factory));
        // The price of 40 goes through the formula for missing money: 40 / 10 = 4.
        Assert.Equal(4, soup.toGem);
        var turnip = new Product("turnip").requirements;
        Assert.Equal((true, true, 0), (turnip.free, turnip.enough, turnip.ToGems()));
    }

    /// <summary>The unlock level is cached for each object, not for each item type.</summary>
    [Fact]
    public void An_item_keeps_its_first_unlock_level()
    {
        var item = new Product("carrot");
        // This first read fixes the unlock level at 1 + 1 = 2. It must come before the level
        // changes, or the item would get 3 like the new one.
        Assert.True(item.locked);
        Player.level = 2;
        Assert.Equal((2, 3), (item.unlockLevel, new Product("carrot").unlockLevel));
    }

    [Theory]
    [InlineData("", 0, true, true, 0)]
    [InlineData("carrot 0", 0, true, true, 0)]
    [InlineData("sickle 2", 2, true, false, 0)]
    [InlineData("carrot 10, money 100", 110, false, true, 152)]
    [InlineData("carrot 11", 11, false, false, 56)]
    [InlineData("gem 2, money 2", 4, false, true, int.MaxValue)] // In 32 bits, the sum of the prices would overflow to 0.
    public void Requirements_add_up_their_amounts_and_prices(string amounts, int sum, bool free, bool enough, int gems)
    {
        // For an empty text, RemoveEmptyEntries leaves an empty dictionary. Gems are counted for
        // the full amounts, even if the player has enough: carrots give 10 * 5 + 1 = 51 and money
        // 100 * 1 + 1 = 101, together 152. Requirements whose prices add up to 0 are free and skip
        // the formula, so two sickles cost 0 and not 1.
        var requirements = new Requirements(amounts.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(amount => amount.Split(' '))
            .ToDictionary(amount => (int)Resource.GetType(amount[0]), amount => int.Parse(amount[1])));
        Assert.Equal((sum, free, enough, gems), (requirements.sum, requirements.free, requirements.enough, requirements.ToGems()));
    }

    [Fact]
    public void A_requirement_can_be_created_from_a_script_value()
    {
        var amount = new Requirement(Object(("type", new(601)), ("value", new(4))));
        Assert.Equal(("carrot", 4), (amount.name, amount.value));
        // The type must be a number here; a name is refused.
        Assert.Throws<ArgumentException>(() => new Requirement(Object(("type", new("carrot")), ("value", new(4)))));

        static JsScriptValue Object(params (string Name, JsScriptValue Value)[] properties) =>
            new(new OrderedDictionary<string, JsScriptValue>(
                properties.Select(property => KeyValuePair.Create(property.Name, property.Value))));
    }

    [Theory]
    [InlineData(MapElement.Type.mill, "sack")]
    [InlineData(MapElement.Type.hen, "basketry")]
    [InlineData(MapElement.Type.rabbit, "sickle")]
    public void Each_type_of_factory_has_its_tool(MapElement.Type factory, string tool) =>
        Assert.Equal(tool, Product.GetTool(new Factory(factory)).name);

    [Fact]
    public void RemoveRepetitive_keeps_the_first_item_of_each_name()
    {
        // The third item repeats a name, so the first two must remain, in their order.
        Product[] items = [new("carrot"), new("beef"), new("carrot")];
        Assert.Equal(items[..2], Product.RemoveRepetitive([.. items]));
    }
}
