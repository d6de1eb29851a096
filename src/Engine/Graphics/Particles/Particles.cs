using System.Numerics;
using System.Runtime.InteropServices;

namespace Pellorin.Engine;

/// <summary>
/// Many small pictures that fly and fade: a stream, a burst, or both. Lengths are the units in which it is drawn, times
/// are seconds.
/// </summary>
public sealed class Particles
{
    readonly List<Particle> flying = [];
    readonly Random random = new(1);
    float time;
    bool hasBegun;

    /// <summary>New ones that the stream owes; what is short of a whole one waits for the next step.</summary>
    float due;

    /// <summary>Without one, plain squares fly.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>Before the first one comes.</summary>
    public float Delay { get; set; }

    /// <summary>How long new ones come.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Begins again and again.</summary>
    public bool Loops { get; set; }

    /// <summary>How long each one lives.</summary>
    public float Lifetime { get; set; } = 1;

    /// <summary>New ones in a second.</summary>
    public float Rate { get; set; }

    /// <summary>How many come at once at the beginning.</summary>
    public int Burst { get; set; }

    /// <summary>The area around the middle in which they begin.</summary>
    public Vector2 Area { get; set; }

    public float Speed { get; set; } = 100;

    /// <summary>Degrees against the clock; 90 is up.</summary>
    public float Direction { get; set; } = 90;

    /// <summary>The angle over which the directions differ; 360: all.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>What pulls them down, in units a second more each second.</summary>
    public float Gravity { get; set; }

    public float Size { get; set; } = 16;

    /// <summary>The colours of a life, from the first moment to the last.</summary>
    public IReadOnlyList<Color> Colors { get; set; } = [Color.White, Color.Clear];

    /// <summary>Nothing flies, and nothing more will come.</summary>
    public bool IsFinished => flying.Count == 0 && !Loops && time >= Delay + Duration;

    /// <summary>How many fly.</summary>
    public int Count => flying.Count;

    /// <summary>The farthest that one can come.</summary>
    internal float Reach => Area.Length() / 2 + (Speed + Gravity * Lifetime / 2) * Lifetime + Size;

    public void Restart()
    {
        flying.Clear();
        (time, due, hasBegun) = (0, 0, false);
    }

    public void Step(float seconds)
    {
        var all = CollectionsMarshal.AsSpan(flying);
        for (var i = 0; i < all.Length; i++)
        {
            all[i].Age += seconds;
            all[i].Speed.Y -= Gravity * seconds;
            all[i].Position += all[i].Speed * seconds;
        }
        flying.RemoveAll(particle => particle.Age >= Lifetime);

        var before = time;
        time += seconds;
        if (time < Delay)
            return;
        if (!hasBegun)
            Add(Burst);
        hasBegun = true;
        var end = Delay + Duration;
        due += Math.Max(0, Math.Min(time, end) - Math.Max(before, Delay)) * Rate;
        Add((int)due);
        due -= (int)due;
        if (Loops && time >= end)
            (time, hasBegun) = (Delay, false);
    }

    public void Draw(Painter painter, in Matrix3x2 placement, in Color tint)
    {
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(flying))
        {
            var place = Matrix3x2.CreateRotation(particle.Turn + particle.Age * 2) *
                Matrix3x2.CreateTranslation(particle.Position) * placement;
            var color = ColorAt(particle.Age / Lifetime) * tint;
            if (Sprite != null)
                painter.Draw(Sprite, Matrix3x2.CreateScale(Size / Sprite.Size.X) * place, color);
            else
                painter.DrawRectangle(new(Size), Matrix3x2.CreateTranslation(new Vector2(-Size / 2)) * place, color);
        }
    }

    void Add(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((Direction + Spread * (Random() - 0.5f)) * MathF.PI / 180);
            flying.Add(new()
            {
                Position = Area * new Vector2(Random() - 0.5f, Random() - 0.5f),
                Speed = new Vector2(cos, sin) * (Speed * (0.5f + Random() / 2)),
                Turn = Random() * MathF.Tau,
            });
        }
    }

    float Random() => random.NextSingle();

    Color ColorAt(float moment)
    {
        if (Colors.Count < 2)
            return Colors.Count == 0 ? Color.White : Colors[0];
        var place = Math.Clamp(moment, 0, 1) * (Colors.Count - 1);
        var first = Math.Min((int)place, Colors.Count - 2);
        return Color.Mix(Colors[first], Colors[first + 1], place - first);
    }

    struct Particle
    {
        public Vector2 Position, Speed;
        public float Age, Turn;
    }
}
