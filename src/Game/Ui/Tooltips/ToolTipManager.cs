using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Owns the tooltip that shows.</summary>
public sealed class ToolTipManager : Component
{
    public static ToolTipManager? instance => Single<ToolTipManager>.Instance;
}
