namespace Pellorin.Hud;

public sealed class RankIndicator : Indicator;
