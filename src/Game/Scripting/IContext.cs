namespace Pellorin.Scripting;

/// <summary>A game object that the rules read and write by name.</summary>
public interface IContext
{
    /// <summary>The value, or no value for a name that the object does not know.</summary>
    Variant getVariable(string name);

    void setVariable(string name, Variant value);
}
