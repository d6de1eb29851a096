using static Pellorin.Engine.SoundingNote;

namespace Pellorin.Engine;

/// <summary>Mixes all notes that are currently sounding, and adds soft echoes as in a real room.</summary>
sealed class Room
{
    // The number of samples after which each of the four simulated walls reflects a sound. These numbers have no common divisors.
    // Otherwise, the echoes would make some pitches louder.
    readonly float[][] walls = [new float[1123], new float[1409], new float[1637], new float[1901]];
    readonly int[] places = new int[4];
    readonly float[] thrown = new float[4];

    readonly List<SoundingNote> notes = [];
    readonly float[] note = new float[BlockLength];
    readonly float[] toWalls = new float[BlockLength];

    /// <summary>Whether a note is sounding. Its echoes remain audible after its end.</summary>
    public bool HasNotes => notes.Count > 0;

    public void Add(SoundingNote sounding) => notes.Add(sounding);

    /// <summary>Generates the next samples for the left and right channels: all notes that are sounding, with their echoes.</summary>
    public void Listen(Span<float> left, Span<float> right)
    {
        left.Clear();
        right.Clear();
        Array.Clear(toWalls);
        foreach (var sounding in notes)
        {
            sounding.Play(note);
            var instrument = sounding.Instrument;
            var (toLeft, toRight) = (sounding.Volume * MathF.Sqrt(1 - instrument.Pan), sounding.Volume * MathF.Sqrt(1 + instrument.Pan));
            var toWall = sounding.Volume * instrument.Echo;
            for (var i = 0; i < BlockLength; i++)
            {
                left[i] += note[i] * toLeft;
                right[i] += note[i] * toRight;
                toWalls[i] += note[i] * toWall;
            }
        }
        notes.RemoveAll(static sounding => sounding.IsOver);
        for (var i = 0; i < BlockLength; i++)
            AddEchoes(toWalls[i], ref left[i], ref right[i]);
    }

    /// <summary>Adds the echoes of one sample to the left and right channels.</summary>
    /// <remarks>
    /// Four simulated walls reflect the sound to each other. Each reflection loses volume, most of all in the high frequencies.
    /// </remarks>
    /// <param name="sound">The sample that the walls reflect from now on.</param>
    void AddEchoes(float sound, ref float left, ref float right)
    {
        const float Brightness = 0.45f, Strength = 0.39f;
        for (var wall = 0; wall < 4; wall++)
            thrown[wall] += (walls[wall][places[wall]] - thrown[wall]) * Brightness;
        var (a, b, c, d) = (thrown[0], thrown[1], thrown[2], thrown[3]);
        Throw(0, a + b + c + d);
        Throw(1, a - b + c - d);
        Throw(2, a + b - c - d);
        Throw(3, a - b - c + d);
        left += a + c;
        right += b + d;

        void Throw(int wall, float echo)
        {
            ref var place = ref places[wall];
            walls[wall][place] = sound + Strength * echo;
            if (++place == walls[wall].Length)
                place = 0;
        }
    }
}
