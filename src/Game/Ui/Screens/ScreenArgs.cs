using Pellorin.Map;

namespace Pellorin.Ui;

/// <summary>What a screen is about.</summary>
public sealed record ScreenArgs(MapElement? owner, Dictionary<string, object> args);
