namespace Pellorin.Social;

/// <summary>Opens the card of the chests as the rules fill them now.</summary>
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
