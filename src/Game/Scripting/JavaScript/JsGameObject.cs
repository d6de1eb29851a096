using Jint;
using Jint.Native.Object;

namespace Pellorin.Scripting;

/// <summary>The JavaScript object through which the server's JavaScript program accesses an object of the game.</summary>
/// <remarks>It has no properties of its own: its prototype forwards each access to the game.</remarks>
sealed class JsGameObject : ObjectInstance
{
    public JsGameObject(Jint.Engine engine, ObjectInstance prototype, object target) : base(engine)
    {
        Target = target;
        Prototype = prototype;
        // Without this call, the program could write to a misspelled property, which would seem to keep the value although the game has
        // never received it.
        PreventExtensions();
    }

    public object Target { get; }
}
