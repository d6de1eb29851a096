using Pellorin.Core;

namespace Pellorin.Hud;

/// <summary>Opens the build menu.</summary>
public sealed class MenuButton : LoadingStateHandler;
