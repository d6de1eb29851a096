namespace Pellorin.Scripting;

/// <summary>Conversions for callers who know what the program should answer: a value of another kind is an error.</summary>
public static class JsScriptExtensions
{
    public static string AsString(this JsScriptValue value) =>
        value.IsString ? value.ToString() : throw new ArgumentException($"JsValue '{value}' is not a string");

    /// <summary>Cut toward zero and wrapped to 32 bits.</summary>
    public static int AsInt(this JsScriptValue value) => Number(value).ToInt32();

    public static double AsDouble(this JsScriptValue value) => Number(value).ToNumber();

    public static float AsFloat(this JsScriptValue value) => (float)AsDouble(value);

    public static string AsJsonString(this JsScriptValue value) => JsScriptEngine.instance!.ConvertJsValueToJsonString(value);

    static JsScriptValue Number(JsScriptValue value) =>
        value.IsNumber ? value : throw new ArgumentException($"JsValue '{value}' is not a number");
}
