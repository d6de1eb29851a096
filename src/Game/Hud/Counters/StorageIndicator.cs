namespace Pellorin.Hud;

/// <summary>The room taken in the warehouse. It counts up one by one when a few items have landed.</summary>
public sealed class StorageIndicator : AnimatedIndicator
{
    /// <summary>Until then what came in has flown here.</summary>
    const float secondsOfFlight = 1.5f;

    const float secondsOfStep = 0.15f;

    /// <summary>More than so many count as one step.</summary>
    const int mostSteps = 9;

    /// <summary>The sums that wait to be shown, the oldest first.</summary>
    readonly Queue<int> pendingCountUps = new();

    /// <summary>What the label shows, and where it counts to.</summary>
    int lastValue, target;

    public StorageIndicator()
    {
        visiblePositionRect = Box.At(0, -22, 0, 0, Anchor.Top);
        initialPositionRect = Box.At(0, 60, 0, 0, Anchor.Top);
    }

    public override SceneObject Build(string icon, float width)
    {
        var view = base.Build(icon, width);
        // the marks stand for the plate's middle; the upper one is far enough out for what hangs below it
        return new("Storage", new Box(width, 0) { Floats = true, AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1) })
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
        _player.AchieveHappen += (_, _) => KeepClear();
        _player.AchieveHappen += Player_AchieveHappen;
        ShowFirst();
        return Task.CompletedTask;
    }

    /// <summary>In a narrow window there is no room for it between the other counters: it stands below them.</summary>
    void KeepClear() => visiblePositionRect.AnchoredPosition = new(0, GUIUtils.canvas!.Box.Width < DesignSize.Width ? -80 : -22);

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
            return; // most changes are told twice
        pendingCountUps.Enqueue(sum);
        Delay(CountUp, rises ? secondsOfFlight : 0);
    }

    /// <summary>Each takes over from the one before it, so the last has the last word.</summary>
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
