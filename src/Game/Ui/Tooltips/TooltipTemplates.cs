namespace Pellorin.Ui;

/// <summary>Registers the functions that build tooltips, alerts, and toasts (short messages at the lower edge of the window).</summary>
/// <remarks>The name of a tooltip's class identifies its template.</remarks>
static class TooltipTemplates
{
    public static void Register()
    {
        Templates.Add(nameof(SimpleTooltip), SimpleTooltip.Build);
        Templates.Add(nameof(ButtonListTooltip), ButtonListTooltip.Build);
        Templates.Add(nameof(ResourceTooltip), ResourceTooltip.Build);
        Templates.Add(nameof(BuildingTooltip), BuildingTooltip.Build);
        Templates.Add(nameof(SingleFactoryResourceTooltip), SingleFactoryResourceTooltip.Build);
        Templates.Add(nameof(CoopChestTooltip), CoopChestTooltip.Build);
        Templates.Add("simple_Toast", SimpleToast.Build);
        Templates.Add("achievement_Toast", AchievementToast.Build);
        Templates.Add(nameof(LogManager), LogManager.Build);
    }
}
