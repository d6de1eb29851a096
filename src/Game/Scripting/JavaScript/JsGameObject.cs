using Jint;
using Jint.Native.Object;

namespace Pellorin.Scripting;

/// <summary>A live object of the game, as the program holds it. It has no properties of its own: its prototype reaches the game.</summary>
sealed class JsGameObject : ObjectInstance
{
    public JsGameObject(Jint.Engine engine, ObjectInstance prototype, object target) : base(engine)
    {
        Target = target;
        Prototype = prototype;
        PreventExtensions(); // a misspelt property shall not seem to hold what the game never got
    }

    public object Target { get; }
}
