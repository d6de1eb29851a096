namespace Pellorin.Buildings;

/// <summary>The spaceship that brought the first people to the city, a building without a function so far.</summary>
public sealed class Spaceship : Building
{
    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || holdSelect)
            return false;
        LogManager.Alert("open_in_future", alertPosiotion: LogManager.AlertPosition.middle);
        DeSelect();
        return true;
    }
}
