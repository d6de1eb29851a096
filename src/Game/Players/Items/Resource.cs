namespace Pellorin.Players;

/// <summary>An item type, such as money, carrots or a bred animal, with its price and other values from the game rules.</summary>
/// <remarks>
/// Two objects for the same item type are not equal: compare their <see cref="type"/>. An object caches values that depend on the player's
/// level, so do not keep it when the level changes.
/// </remarks>
public partial class Resource : IContext
{
    Context? context;

    /// <summary>The name of the item type, which is also the name of its image and of its entry in the game rules.</summary>
    public string name { get; set; }

    public Type type { get; }

    /// <summary>Creates an item of the type with the given name, or of the type <see cref="Type.none"/> if no type has this name.</summary>
    public Resource(string? name)
    {
        this.name = name ?? "";
        type = Enum.TryParse<Type>(name, out var known) ? known : Type.none;
    }

    public Resource(Type type) => (name, this.type) = (type.ToString(), type);

    public Resource(int type) : this((Type)type)
    {
    }

    /// <summary>Whether the item is a token, which the player wins and can exchange for a building.</summary>
    /// <remarks>The player wins tokens in rankings, for likes or for achievements.</remarks>
    public bool isToken => type.isToken;

    /// <summary>Whether the item takes up space in the player's warehouse.</summary>
    public bool isStorageResource => type.isStorageResource;

    /// <summary>The time in seconds that the production of one item takes.</summary>
    public int productionTime { get => field == -1 ? field = Ask("@productionTime").AsInt : field; } = -1;

    /// <summary>The value of one item in money, according to the game rules.</summary>
    public virtual int price => Ask("@price", this).AsInt;

    /// <summary>The experience that the player gains for one item of this type, for example when collecting it from a factory.</summary>
    public int xp => Ask("@xp").AsInt;

    /// <summary>The price of one item in gems, converted from its price in money.</summary>
    public int toGem => ScriptEngine.instance!.EvaluateFormula("pearl_missing_money", ("m", price)).AsInt;

    /// <summary>The type of factory that produces this item, or <see cref="MapElement.Type.none"/> if no factory produces it.</summary>
    /// <remarks>If several types produce the item, this is the first one in the game rules.</remarks>
    public MapElement.Type factory
    {
        get
        {
            var rules = ScriptEngine.instance!;
            var maker = rules.GetAllInstancesOfModel("factory").FirstOrDefault(factory =>
                rules.GetVariable("@availableProducts", new(factory)).AsMap!.Values.Any(product => product.AsString == name));
            return maker == null ? MapElement.Type.none : MapElement.GetType(maker);
        }
    }

    /// <summary>Returns the item type with the given name, or throws an exception if the name is unknown.</summary>
    public static Type GetType(string name) => Enum.Parse<Type>(name);

    /// <summary>Returns the name of the item type with the given number, or the number as text if there is no such type.</summary>
    public static string GetType(int type) => ((Type)type).ToString();

    /// <summary>Returns all item types, ordered by their numbers.</summary>
    public static Type[] GetTypes() => Enum.GetValues<Type>();

    /// <summary>Returns all item types whose numbers lie in the given range.</summary>
    /// <param name="from">The start of the range, included.</param>
    /// <param name="to">The end of the range, excluded.</param>
    public static IEnumerable<Type> GetTypeRange(int from, int to) => GetTypes().Where(type => (int)type >= from && (int)type < to);

    public virtual Variant getVariable(string name) => (context ??= new Context(this)).getVariable(name);

    public virtual void setVariable(string name, Variant value) => (context ??= new Context(this)).setVariable(name, value);

    protected Variant Ask(string fact, IContext? target = null) => ScriptEngine.instance!.GetVariable(fact, new(name, target));
}
