namespace Pellorin.Hud;

public sealed class LevelIndicator : Indicator;
