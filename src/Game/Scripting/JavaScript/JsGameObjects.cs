using System.Reflection;
using System.Runtime.CompilerServices;
using Jint.Native;
using Jint.Native.Object;
using Jint.Runtime.Descriptors;
using Jint.Runtime.Interop;

namespace Pellorin.Scripting;

/// <summary>Gives the server's JavaScript program access to the game's objects, with their public properties, fields and methods.</summary>
/// <remarks>
/// Only members that the game itself declares are available, not those of the engine or of .NET. Each access to an object runs on the game
/// thread.
/// </remarks>
sealed class JsGameObjects(Jint.Engine engine, Func<Func<object?>, object?> runInGame)
{
    const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;

    // The same game object always gets the same wrapper, so that the program can compare objects with "===".
    readonly ConditionalWeakTable<object, JsGameObject> wrappers = new();
    readonly Dictionary<Type, ObjectInstance> prototypes = [];

    /// <summary>Creates a JavaScript function that calls the given method of the game.</summary>
    /// <param name="touchesGame">Whether the method reads or changes the state of the game, and so must run on the game thread.</param>
    public JsValue Function(string name, Delegate call, bool touchesGame = true)
    {
        var overloads = new[] { call.Method };
        return new ClrFunction(engine, name, (_, arguments) => Call(call.Target, overloads, arguments, touchesGame));
    }

    public JsValue ToScript(object? value) => value switch
    {
        null => JsValue.Null,
        JsValue done => done,
        string text => text,
        bool truth => truth,
        Enum or int or long or float or double or short or byte or uint => Convert.ToDouble(value),
        object?[] items => new JsArray(engine, items.Select(ToScript).ToArray()),
        Dictionary<string, object?> map =>
            JsObject.CreateFromEntries(engine, map.Select(entry => KeyValuePair.Create(entry.Key, ToScript(entry.Value)))),
        _ when IsOfGame(value.GetType()) => wrappers.GetValue(value, Wrap),
        _ => JsValue.Undefined,
    };

    static bool IsOfGame(Type? type) => type?.Assembly == typeof(JsGameObjects).Assembly;

    JsGameObject Wrap(object target) => new(engine, Prototype(target.GetType()), target);

    ObjectInstance Prototype(Type type)
    {
        if (prototypes.TryGetValue(type, out var prototype))
            return prototype;
        prototypes[type] = prototype = new JsObject(engine);
        foreach (var property in type.GetProperties(Public)
            .Where(property => IsOfGame(property.DeclaringType) && property.GetIndexParameters() is []))
            AddProperty(prototype, property.Name, property.PropertyType,
                property.GetGetMethod() == null ? null : property.GetValue,
                property.GetSetMethod() == null ? null : property.SetValue);
        foreach (var field in type.GetFields(Public).Where(field => IsOfGame(field.DeclaringType)))
            AddProperty(prototype, field.Name, field.FieldType, field.GetValue, field.IsInitOnly ? null : field.SetValue);
        foreach (var overloads in type.GetMethods(Public)
            .Where(method => IsOfGame(method.DeclaringType) && !method.IsSpecialName && !method.IsGenericMethod)
            .GroupBy(method => method.Name, (_, methods) => methods.ToArray()))
        {
            var name = overloads[0].Name;
            prototype.FastSetProperty(name, new PropertyDescriptor(
                new ClrFunction(engine, name, (self, arguments) => Call(Target(self, name), overloads, arguments, true)),
                PropertyFlag.None));
        }
        return prototype;
    }

    void AddProperty(ObjectInstance prototype, string name, Type type, Func<object, object?>? get, Action<object, object?>? set)
    {
        if (prototype.HasOwnProperty(name))
            // A derived class has already added a property of the same name, which hides this one.
            return;
        var getter = get == null ? null : new ClrFunction(engine, name, (self, _) =>
        {
            var target = Target(self, name);
            return ToScript(runInGame(() => JsValues.CopyCollection(get(target))));
        });
        var setter = set == null ? null : new ClrFunction(engine, name, (self, arguments) =>
        {
            var target = Target(self, name);
            var value = JsValues.ToGame(arguments[0], type);
            runInGame(() =>
            {
                set(target, value);
                return null;
            });
            return JsValue.Undefined;
        });
        prototype.FastSetProperty(name, new GetSetPropertyDescriptor(getter, setter, enumerable: false, configurable: false));
    }

    JsValue Call(object? target, MethodInfo[] overloads, JsValue[] arguments, bool touchesGame)
    {
        var method = overloads.FirstOrDefault(method => method.GetParameters().Length == arguments.Length) ?? overloads[0];
        var values = method.GetParameters().Select((parameter, i) =>
            i < arguments.Length ? JsValues.ToGame(arguments[i], parameter.ParameterType)
            : parameter.HasDefaultValue ? parameter.DefaultValue
            : JsValues.ToGame(JsValue.Undefined, parameter.ParameterType)).ToArray();
        var result = touchesGame ? runInGame(Invoke) : Invoke();
        return method.ReturnType == typeof(void) ? JsValue.Undefined : ToScript(result);

        object? Invoke()
        {
            var answer = method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, values, null);
            if (answer is not Task task)
                return JsValues.CopyCollection(answer);
            // The JavaScript program does not wait for the task, and does not receive its result.
            task.LogFailure(method.Name);
            return JsValue.Undefined;
        }
    }

    static object Target(JsValue self, string member) =>
        self is JsGameObject { Target: var target }
            ? target : throw new InvalidOperationException($"{member} was used without its object.");
}
