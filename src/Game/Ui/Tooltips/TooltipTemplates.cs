using Pellorin.Core;

namespace Pellorin.Ui;

/// <summary>What each card is built from; triggers know it by the name of its class. The alert line is here, too.</summary>
static class TooltipTemplates
{
    public static void Register()
    {
        Templates.Add(nameof(SimpleTooltip), SimpleTooltip.Build);
        Templates.Add(nameof(LogManager), LogManager.Build);
    }
}
