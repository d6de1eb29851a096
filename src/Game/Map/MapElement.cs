using Pellorin.Buildings;
using Pellorin.Core;

namespace Pellorin.Map;

/// <summary>A thing on the city's map.</summary>
public abstract partial class MapElement : LoadingStateHandler
{
    public Type type { get; protected set; } = Type.none;
    public string typeString => type.ToString();
    public BuildingsRules? assetRules => _appController.assetsData.GetBuilding(type);

    /// <summary>An unknown name is an error.</summary>
    public static Type GetType(string name) => Enum.Parse<Type>(name);
}
