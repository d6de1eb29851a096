namespace Pellorin.Social;

/// <summary>
/// Asks the server anew when news of a change come. After each time it rests; what was heard meanwhile is asked for at the end, so
/// nobody is left with old data.
/// </summary>
/// <param name="rest">In seconds.</param>
/// <param name="request">What goes out.</param>
sealed class PacedRequest(int rest, Action request)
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
