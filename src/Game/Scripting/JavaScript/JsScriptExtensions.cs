namespace Pellorin.Scripting;

/// <summary>
/// Converts results of the JavaScript program to the type that the caller expects, or throws an exception if a result has another type.
/// </summary>
public static class JsScriptExtensions
{
    public static string AsString(this JsScriptValue value) =>
        value.IsString ? value.ToString() : throw new ArgumentException($"JsValue '{value}' is not a string");

    /// <summary>Returns a number from the JavaScript program as an integer, without its fraction.</summary>
    /// <remarks>A number that exceeds 32 bits wraps around.</remarks>
    public static int AsInt(this JsScriptValue value) => Number(value).ToInt32();

    public static double AsDouble(this JsScriptValue value) => Number(value).ToNumber();

    public static float AsFloat(this JsScriptValue value) => (float)AsDouble(value);

    public static string AsJsonString(this JsScriptValue value) => JsScriptEngine.instance!.ConvertJsValueToJsonString(value);

    static JsScriptValue Number(JsScriptValue value) =>
        value.IsNumber ? value : throw new ArgumentException($"JsValue '{value}' is not a number");
}
