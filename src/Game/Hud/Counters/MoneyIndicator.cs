namespace Pellorin.Hud;

public sealed class MoneyIndicator : Indicator;
