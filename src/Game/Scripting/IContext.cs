namespace Pellorin.Scripting;

/// <summary>A game object whose values the game rules can read and write by name.</summary>
public interface IContext
{
    /// <summary>Returns the value with this name, or an empty value if the object does not have it.</summary>
    Variant getVariable(string name);

    void setVariable(string name, Variant value);
}
