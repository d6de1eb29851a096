using Jint;
using Jint.Native.Object;

namespace Pellorin.Scripting;

/// <summary>
/// A game object as the JavaScript program sees it. It has no properties of its own: its prototype forwards each access to the game.
/// </summary>
sealed class JsGameObject : ObjectInstance
{
    public JsGameObject(Jint.Engine engine, ObjectInstance prototype, object target) : base(engine)
    {
        Target = target;
        Prototype = prototype;
        // A misspelt property would otherwise seem to keep a value that the game has never received.
        PreventExtensions();
    }

    public object Target { get; }
}
