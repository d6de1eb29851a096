using System.Xml;
using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>Reads the configuration file "app-data" into an <see cref="AppConfig"/>.</summary>
/// <remarks>A setting with an unknown name or an invalid value is logged, and its field keeps the default value.</remarks>
static class AppDataReader
{
    public static void Read(byte[]? appData, AppConfig config)
    {
        foreach (var element in XmlAsset.Read(appData, "app-data")?.Elements() ?? [])
            Read(element, config);
    }

    static void Read(XElement element, AppConfig config)
    {
        var name = element.Name.LocalName;
        try
        {
            var field = typeof(AppConfig).GetField(name) is { IsStatic: false } known
                ? known : throw new FormatException("no such setting");
            field.SetValue(config, Parse(element, field.FieldType));
        }
        catch (Exception exception) when (exception is FormatException or OverflowException or ArgumentException)
        {
            Qeltlogger.LogError($"app-data: {name} is ignored: {exception.Message}");
        }
    }

    static object Parse(XElement element, Type type)
    {
        var text = element.Value.Trim();
        return type switch
        {
            _ when type == typeof(string) => text,
            _ when type == typeof(int) => int.Parse(text),
            _ when type == typeof(float) => float.Parse(text),
            _ when type == typeof(bool) => XmlConvert.ToBoolean(text),
            _ when type == typeof(AppConfig.Market) => ParseName<AppConfig.Market>(text),
            _ when type == typeof(AppConfig.Connection) => ParseName<AppConfig.Connection>(text),
            _ when type == typeof(ServerConnectionInfo[]) => element.Elements("server").Select(ParseServer).ToArray(),
            _ => element.Elements()
                .ToDictionary(entry => ParseName<AppConfig.Connection>(Part(entry, "connection")), entry => entry.Value.Trim()),
        };
    }

    static ServerConnectionInfo ParseServer(XElement server) =>
        new(ParseName<AppConfig.Connection>(Part(server, "connection")), Part(server, "url"), Part(server, "hostOverride"));

    static string Part(XElement element, string name) => ((string?)element.Attribute(name) ?? (string?)element.Element(name) ?? "").Trim();

    static T ParseName<T>(string name) where T : struct, Enum =>
        Enum.IsDefined(typeof(T), name) ? Enum.Parse<T>(name) : throw new FormatException($"\"{name}\" is no {typeof(T).Name}");
}
