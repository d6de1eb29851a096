namespace Pellorin.Players;

/// <summary>
/// An item kind with what the rules say of it. Two objects of one kind are not equal: compare their <see cref="type"/>. They
/// remember answers, so none should be kept across a level-up.
/// </summary>
public partial class Resource : IContext
{
    Context? context;

    /// <summary>The kind's name, also that of its picture and of its instance in the rules.</summary>
    public string name { get; set; }

    public Type type { get; }

    /// <summary>A name that no kind has gives the kind none.</summary>
    public Resource(string? name)
    {
        this.name = name ?? "";
        type = Enum.TryParse<Type>(name, out var known) ? known : Type.none;
    }

    public Resource(Type type) => (name, this.type) = (type.ToString(), type);

    public Resource(int type) : this((Type)type)
    {
    }

    /// <summary>Won with ranks and likes; stands for a building.</summary>
    public bool isToken => type.isToken;

    /// <summary>Takes room in the warehouse.</summary>
    public bool isStorageResource => type.isStorageResource;

    /// <summary>Seconds.</summary>
    public int productionTime { get => field == -1 ? field = Ask("@productionTime").AsInt : field; } = -1;

    public virtual int price => Ask("@price", this).AsInt;

    public int xp => Ask("@xp").AsInt;

    /// <summary>The gems that the price is worth.</summary>
    public int toGem => ScriptEngine.instance!.EvaluateFormula("pearl_missing_money", ("m", new(price))).AsInt;

    /// <summary>The first factory that makes the item.</summary>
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

    /// <summary>An unknown name is an error.</summary>
    public static Type GetType(string name) => Enum.Parse<Type>(name);

    /// <summary>The kind's name, or the digits of a number that no kind has.</summary>
    public static string GetType(int type) => ((Type)type).ToString();

    /// <summary>In the order of their numbers.</summary>
    public static Type[] GetTypes() => Enum.GetValues<Type>();

    /// <param name="from">Included.</param>
    /// <param name="to">Excluded.</param>
    public static IEnumerable<Type> GetTypeRange(int from, int to) => GetTypes().Where(type => (int)type >= from && (int)type < to);

    public virtual Variant getVariable(string name) => (context ??= new Context(this)).getVariable(name);

    public virtual void setVariable(string name, Variant value) => (context ??= new Context(this)).setVariable(name, value);

    protected Variant Ask(string fact, IContext? target = null) => ScriptEngine.instance!.GetVariable(fact, new(name, target));
}
