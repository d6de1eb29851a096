namespace Pellorin.Social;

/// <summary>
/// Opens a tooltip with the amounts of money in the chests of the tribe race, as the server's rules currently define them.
/// </summary>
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
