namespace Pellorin.Scripting;

/// <summary>A game object whose values the game rules can read and write by name.</summary>
public interface IContext
{
    /// <summary>Returns the value with the given name.</summary>
    /// <remarks>If there is no value of that name, some classes return an empty value, and others throw an exception.</remarks>
    Variant getVariable(string name);

    void setVariable(string name, Variant value);
}
