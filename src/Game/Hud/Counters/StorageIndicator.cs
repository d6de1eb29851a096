namespace Pellorin.Hud;

/// <summary>The counter that shows how full the warehouse is when the player receives items or has no space for them.</summary>
/// <remarks>If only a few items arrive, the number counts up one by one.</remarks>
public sealed class StorageIndicator : AnimatedIndicator
{
    /// <summary>The time in seconds that received items take to fly to the counter.</summary>
    /// <remarks>The number changes when they arrive.</remarks>
    const float secondsOfFlight = 1.5f;

    const float secondsOfStep = 0.15f;

    /// <summary>The largest change that the counter shows by counting up one by one.</summary>
    const int mostSteps = 9;

    /// <summary>The new numbers of items in the warehouse that the counter still has to show, oldest first.</summary>
    readonly Queue<int> pendingCountUps = new();

    /// <summary>The number that the counter currently shows.</summary>
    int lastValue;

    /// <summary>The number at which the counter will stop.</summary>
    int target;

    public StorageIndicator()
    {
        visiblePositionRect = Box.At(0, -22, 0, 0, Anchor.Top);
        initialPositionRect = Box.At(0, 60, 0, 0, Anchor.Top);
    }

    public override SceneObject Build(string icon, float width)
    {
        var view = base.Build(icon, width);
        // The objects "Shown" and "Hidden" mark two positions for the middle of the counter. The hidden position is so far up that even the
        // lowest part of the counter is out of view.
        return new("Storage", new Box(width, 0) { IgnoresLayout = true, AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1) })
        {
            new SceneObject("Shown", visiblePositionRect),
            new SceneObject("Hidden", initialPositionRect),
            view,
        };
    }

    protected override Task OnMapLoaded()
    {
        Transform.Position = initialPositionRect.Position;
        _player.ResourceChange += Player_ResourceChange;
        _player.AchieveHappen += (_, _) =>
        {
            AdjustToWindowWidth();
            Show(lastValue); // An upgrade may have changed the capacity.
        };
        _player.AchieveHappen += Player_AchieveHappen;
        ShowFirst();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Moves the counter's visible position below the other counters if the window is too narrow for all of them side by side.
    /// </summary>
    void AdjustToWindowWidth() => visiblePositionRect.AnchoredPosition = new(0, GUIUtils.canvas!.Box.Width < DesignSize.Width ? -80 : -22);

    void ShowFirst()
    {
        if (_player.IsResourceCountMultiplierLoaded())
            Show(_player.storage.sum * _player.resourceCountMultiplier);
        else
            Delay(ShowFirst, 0.1f);
    }

    void Player_ResourceChange(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (!args.type.isStorageResource)
            return;
        var rises = args.newValue > args.oldValue;
        if (!rises)
        {
            pendingCountUps.Clear();
            CancelDelay(CountUp);
        }
        var sum = _player.storage.sum;
        if (pendingCountUps.Count > 0 && pendingCountUps.Last() == sum)
            return; // Most changes of the warehouse raise two events, so this number is already in the queue.
        pendingCountUps.Enqueue(sum);
        Delay(CountUp, rises ? secondsOfFlight : 0);
    }

    /// <summary>Starts to count up to the next number of items that is waiting in the queue.</summary>
    /// <remarks>This ends the count that is in progress, so the counter always ends with the newest number.</remarks>
    void CountUp()
    {
        target = pendingCountUps.Dequeue() * _player.resourceCountMultiplier;
        CancelDelay(Step);
        Step();
    }

    void Step()
    {
        Show(target - lastValue is > 1 and <= mostSteps ? lastValue + 1 : target);
        PunchAnimation();
        if (lastValue != target)
            Delay(Step, secondsOfStep);
    }

    void Show(int value)
    {
        lastValue = value;
        UpdateLabel(StorageText(value));
    }
}
