namespace Pellorin.Hud;

public sealed class CaravansaryIndicator : Indicator;
