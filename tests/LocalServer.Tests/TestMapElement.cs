namespace Pellorin.LocalServer;

/// <summary>A map element of any type, with the variables that the rules can read and write.</summary>
public sealed class TestMapElement : IContext
{
    readonly Context context;

    public TestMapElement() => context = new(this);

    public int level { get; set; }

    public int status { get; set; }

    public Variant getVariable(string name) => context.getVariable(name);

    public void setVariable(string name, Variant value) => context.setVariable(name, value);
}
