namespace Pellorin.Social;

/// <summary>Opens a tooltip that shows how much money is in each chest that a tribe can win in the ship race.</summary>
/// <remarks>The amounts come from the game rules and are calculated at each press.</remarks>
public sealed class CoopChestTooltipTrigger() : BaseUIToolTipTrigger(nameof(CoopChestTooltip)), IPointerDown
{
    public override void OnPointerDown(PointerEvent? pointer)
    {
        var coop = _coopManager.coop;
        data = new CoopChestTooltipData([.. coop.GetRewardCheckpoints().SelectMany(coop.GetCoopReward).SelectMany(option => option)
            .Where(requirement => requirement.name == "money").Select(requirement => requirement.count)]);
        base.OnPointerDown(pointer);
    }
}
