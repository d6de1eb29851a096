namespace Pellorin.Social;

/// <summary>
/// Sends a request to the server whenever a change is reported, but with a pause of at least <paramref name="rest"/> seconds between two
/// requests.
/// </summary>
/// <remarks>A change during the pause causes one more request at its end, so that no change is missed.</remarks>
sealed class ThrottledRequest(int rest, Action request)
{
    bool isResting, isWanted;

    public void Ask()
    {
        isWanted = isResting;
        if (isResting)
            return;
        isResting = true;
        request();
        TimeManager.instance!.StartCountdown(rest, (remaining, _, _) =>
        {
            if (remaining > 0)
                return;
            isResting = false;
            if (isWanted)
                Ask();
        }, autoStop: true);
    }
}
