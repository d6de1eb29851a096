namespace Pellorin.Engine;

/// <summary>
/// What a skeleton is doing: numbered tracks, each with one animation and those that wait behind it. Higher tracks add to
/// what the lower ones do.
/// </summary>
public sealed class AnimationState(SkeletonData data)
{
    readonly List<TrackEntry?> tracks = [];
    readonly List<TrackEntry> completed = [];
    readonly Pose[] mixedFrom = new Pose[data.Slots.Count];
    TrackEntry? mixed;
    bool hasPosed;

    public float TimeScale { get; set; } = 1;

    /// <summary>An animation has reached its end, or the end of a round.</summary>
    public event Action<TrackEntry>? Completed;

    public TrackEntry? Current(int track) => track < tracks.Count ? tracks[track] : null;

    /// <summary>Plays an animation at once; what waited on the track is dropped.</summary>
    public TrackEntry Set(int track, string animation, bool loop) => Set(new(track, animation, data.MotionOf(animation), loop));

    /// <summary>Ends what a track does.</summary>
    public TrackEntry SetEmpty(int track, float mixDuration = 0) =>
        Set(new(track, "", BoundMotion.None, false) { MixDuration = mixDuration });

    /// <summary>
    /// Plays an animation after the last one of the track: so many seconds after that began, or, with 0, when it has ended
    /// its round.
    /// </summary>
    public TrackEntry Queue(int track, string animation, bool loop, float delay = 0) =>
        Queue(new(track, animation, data.MotionOf(animation), loop), delay);

    public void Clear() => tracks.Clear();

    /// <summary>Lets time pass.</summary>
    public void Update(float seconds)
    {
        seconds *= TimeScale;
        for (var i = 0; i < tracks.Count; i++)
        {
            if (tracks[i] is not { } entry)
                continue;
            entry.MixTime += seconds;
            if (entry.Advance(seconds))
                completed.Add(entry);
            while (entry.Next is { } next && entry.TrackTime >= next.StartsAt)
            {
                // a long step may take it to its end at once
                if (next.Advance(entry.TrackTime - next.StartsAt))
                    completed.Add(next);
                tracks[i] = entry = next;
            }
        }
        TellCompleted();
    }

    /// <summary>Poses the skeleton as the tracks say. An animation that began since the last time fades in from the old pose.</summary>
    public void Apply(Skeleton skeleton)
    {
        foreach (var entry in tracks)
        {
            if (entry is not { IsNew: true })
                continue;
            entry.IsNew = false;
            mixed = entry.MixDuration > 0 && hasPosed ? entry : null;
            skeleton.Poses.CopyTo(mixedFrom.AsSpan());
        }
        hasPosed = true;

        var poses = skeleton.Poses;
        poses.AsSpan().Fill(Pose.AsDrawn);
        foreach (var entry in tracks)
        {
            if (entry is null or { TrackTime: < 0 })
                continue;
            var time = entry.AnimationTime;
            foreach (var (slot, line) in entry.Motion.Lines)
                line.Apply(time, ref poses[slot]);
        }

        if (mixed is { } fading && fading.MixTime < fading.MixDuration)
            for (var i = 0; i < poses.Length; i++)
                poses[i] = Pose.Mix(mixedFrom[i], poses[i], fading.MixTime / fading.MixDuration);
    }

    TrackEntry Set(TrackEntry entry)
    {
        while (tracks.Count <= entry.Track)
            tracks.Add(null);
        return tracks[entry.Track] = entry;
    }

    TrackEntry Queue(TrackEntry entry, float delay)
    {
        if (Current(entry.Track) is not { } last)
        {
            entry.TrackTime = -delay;
            return Set(entry);
        }
        while (last.Next != null)
            last = last.Next;
        entry.StartsAt = delay > 0 ? delay : last.EndOfRound;
        return last.Next = entry;
    }

    /// <summary>After all tracks have moved on, since a subscriber may set the next animation.</summary>
    void TellCompleted()
    {
        if (completed.Count == 0)
            return;
        var told = completed.ToArray();
        completed.Clear();
        foreach (var entry in told)
            Completed.Raise(handler => handler(entry));
    }
}

/// <summary>An animation on its track.</summary>
public sealed class TrackEntry
{
    internal TrackEntry(int track, string animation, BoundMotion motion, bool loops) =>
        (Track, Animation, Motion, Loops) = (track, animation, motion, loops);

    public int Track { get; }
    public string Animation { get; }
    public bool Loops { get; }

    /// <summary>The animation's length in seconds.</summary>
    public float Duration => Motion.Duration;

    /// <summary>The seconds in which the animation takes over from what was before.</summary>
    public float MixDuration { get; set; } = 0.15f;

    /// <summary>Seconds since the animation began, all rounds together.</summary>
    public double TrackTime { get; set; }

    internal BoundMotion Motion { get; }
    internal TrackEntry? Next { get; set; }
    internal double StartsAt { get; set; }
    internal float MixTime { get; set; }
    internal bool IsNew { get; set; } = true;

    internal float AnimationTime =>
        (float)(TrackTime <= 0 || Duration <= 0 ? 0 : Loops ? TrackTime % Duration : Math.Min(TrackTime, Duration));

    internal double EndOfRound => Loops && Duration > 0 ? Math.Ceiling(Math.Max(TrackTime, 0.0001) / Duration) * Duration : Duration;

    /// <summary>True when an end was passed; however many rounds a long step takes, it counts as one.</summary>
    internal bool Advance(double seconds)
    {
        var before = TrackTime;
        TrackTime += seconds;
        if (Duration <= 0 || seconds <= 0 || TrackTime < Duration)
            return false;
        return Loops ? Math.Floor(TrackTime / Duration) > Math.Floor(before / Duration) : before < Duration;
    }
}
