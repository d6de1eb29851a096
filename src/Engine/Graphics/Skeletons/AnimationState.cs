namespace Pellorin.Engine;

/// <summary>Plays the animations of a skeleton (an animated figure) on numbered tracks, each with a queue of further animations.</summary>
/// <remarks>The tracks play at the same time. The movements of a higher track are added to those of the lower tracks.</remarks>
public sealed class AnimationState(SkeletonData data)
{
    readonly List<TrackEntry?> tracks = [];
    readonly List<TrackEntry> completed = [];
    readonly Pose[] mixedFrom = new Pose[data.Slots.Count];
    TrackEntry? mixed;
    bool hasPosed;

    public float TimeScale { get; set; } = 1;

    /// <summary>Raised when an animation reaches its end, and also at the end of each repetition if it loops.</summary>
    public event Action<TrackEntry>? Completed;

    /// <summary>Returns the animation that is playing on the track with the given number, or null if there is none.</summary>
    public TrackEntry? Current(int track) => track < tracks.Count ? tracks[track] : null;

    /// <summary>
    /// Starts an animation on the track with the given number immediately, and discards the animations that are waiting there.
    /// </summary>
    public TrackEntry Set(int track, string animation, bool loop)
    {
        while (tracks.Count <= track)
            tracks.Add(null);
        return tracks[track] = new(track, animation, data.MotionOf(animation), loop);
    }

    /// <summary>Adds an animation to the queue of a track. It starts when the previous one has finished its current round.</summary>
    /// <param name="loop">Whether the animation repeats until the next one starts.</param>
    public TrackEntry Queue(int track, string animation, bool loop)
    {
        if (Current(track) is not { } last)
            return Set(track, animation, loop);
        while (last.Next != null)
            last = last.Next;
        return last.Next = new(track, animation, data.MotionOf(animation), loop) { StartsAt = last.EndOfRound };
    }

    /// <summary>Advances all animations by the given time in seconds.</summary>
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
                // If much time has passed since the last frame, the next animation may be completed already, too.
                if (next.Advance(entry.TrackTime - next.StartsAt))
                    completed.Add(next);
                tracks[i] = entry = next;
            }
        }
        RaiseCompleted();
    }

    /// <summary>Sets the pose of a skeleton to the current moment of its animations.</summary>
    /// <remarks>An animation that started since the last call fades in from the previous pose.</remarks>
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
            if (entry == null)
                continue;
            var time = entry.AnimationTime;
            foreach (var (slot, line) in entry.Motion.Lines)
                line.Apply(time, ref poses[slot]);
        }

        if (mixed is { } fading && fading.MixTime < fading.MixDuration)
            for (var i = 0; i < poses.Length; i++)
                poses[i] = Pose.Mix(mixedFrom[i], poses[i], fading.MixTime / fading.MixDuration);
    }

    /// <summary>Raises <see cref="Completed"/> for each animation that reached its end during the current update.</summary>
    /// <remarks>Must be called after all tracks have advanced, because a subscriber may start the next animation.</remarks>
    void RaiseCompleted()
    {
        if (completed.Count == 0)
            return;
        var told = completed.ToArray();
        completed.Clear();
        foreach (var entry in told)
            Completed.Raise(handler => handler(entry));
    }
}

/// <summary>An animation that is playing or waiting on a track of a skeleton.</summary>
public sealed class TrackEntry
{
    internal TrackEntry(int track, string animation, BoundMotion motion, bool loops) =>
        (Track, Animation, Motion, Loops) = (track, animation, motion, loops);

    public int Track { get; }
    public string Animation { get; }
    public bool Loops { get; }

    /// <summary>The duration of the animation in seconds, without repetitions.</summary>
    public float Duration => Motion.Duration;

    /// <summary>The time that the skeleton takes to change from its previous pose to this animation, in seconds.</summary>
    public float MixDuration { get; set; } = 0.15f;

    /// <summary>The time since the animation started, including its repetitions, in seconds.</summary>
    public double TrackTime { get; set; }

    internal BoundMotion Motion { get; }
    internal TrackEntry? Next { get; set; }

    /// <summary>The time after the start of the previous animation at which this waiting animation starts, in seconds.</summary>
    internal double StartsAt { get; set; }
    internal float MixTime { get; set; }
    internal bool IsNew { get; set; } = true;

    internal float AnimationTime =>
        (float)(TrackTime <= 0 || Duration <= 0 ? 0 : Loops ? TrackTime % Duration : Math.Min(TrackTime, Duration));

    /// <summary>The time at which the current repetition of the animation ends, in seconds since the animation started.</summary>
    internal double EndOfRound => Loops && Duration > 0 ? Math.Ceiling(Math.Max(TrackTime, 0.0001) / Duration) * Duration : Duration;

    /// <summary>
    /// Advances the animation by a time in seconds, and returns whether it has reached its end or completed a repetition.
    /// </summary>
    /// <remarks>Several repetitions in one step are reported only once.</remarks>
    internal bool Advance(double seconds)
    {
        var before = TrackTime;
        TrackTime += seconds;
        if (Duration <= 0 || seconds <= 0 || TrackTime < Duration)
            return false;
        return Loops ? Math.Floor(TrackTime / Duration) > Math.Floor(before / Duration) : before < Duration;
    }
}
