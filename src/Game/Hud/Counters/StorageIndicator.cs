namespace Pellorin.Hud;

public sealed class StorageIndicator : AnimatedIndicator;
