namespace Pellorin.Scripting;

/// <summary>A game object whose values the game rules can read and write by name.</summary>
public interface IContext
{
    /// <summary>Returns the value with the given name, or an empty value if the object has no value of that name.</summary>
    Variant getVariable(string name);

    void setVariable(string name, Variant value);
}
