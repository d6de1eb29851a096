namespace Pellorin.Hud;

public sealed class GemIndicator : Indicator;
