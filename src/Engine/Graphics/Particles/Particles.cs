using System.Numerics;
using System.Runtime.InteropServices;

namespace Pellorin.Engine;

/// <summary>A particle effect: many small images that fly and fade, such as sparks or smoke.</summary>
/// <remarks>
/// The particles appear in a stream, in a burst, or both. Lengths are in the units of the placement with which the effect is drawn. Times
/// are in seconds.
/// </remarks>
public sealed class Particles
{
    readonly List<Particle> flying = [];
    readonly Random random = new(1);
    float time;
    bool hasBegun;

    /// <summary>The fraction of a particle that is carried over to the next frame, because only whole particles can be created.</summary>
    float due;

    /// <summary>The image of each particle. If null, the particles are plain squares.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>The time before the first particle appears, in seconds.</summary>
    public float Delay { get; set; }

    /// <summary>The time during which new particles appear, in seconds.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Whether the effect repeats endlessly.</summary>
    /// <remarks>Only the first round starts with the delay.</remarks>
    public bool Loops { get; set; }

    /// <summary>The time for which each particle is visible, in seconds.</summary>
    public float Lifetime { get; set; } = 1;

    /// <summary>The number of new particles per second.</summary>
    public float Rate { get; set; }

    /// <summary>The number of particles that appear at once each time the effect starts or repeats.</summary>
    public int Burst { get; set; }

    /// <summary>The width and height of the area in which particles appear, around the center of the effect.</summary>
    public Vector2 Area { get; set; }

    /// <summary>The highest speed at which particles start, in units per second.</summary>
    /// <remarks>Each particle starts with a random speed. The slowest particles start at half of the highest speed.</remarks>
    public float Speed { get; set; } = 100;

    /// <summary>The average direction in which particles start, in degrees counterclockwise: 0 is right and 90 is up.</summary>
    public float Direction { get; set; } = 90;

    /// <summary>The angle over which the starting directions are spread, in degrees. With 360, particles fly in all directions.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>The downward acceleration of particles, in units per second squared.</summary>
    public float Gravity { get; set; }

    public float Size { get; set; } = 16;

    /// <summary>The colors that each particle changes through during its lifetime, in this order.</summary>
    public IReadOnlyList<Color> Colors { get; set; } = [Color.White, Color.Clear];

    /// <summary>Whether all particles have disappeared and no more will appear.</summary>
    public bool IsFinished => flying.Count == 0 && !Loops && time >= Delay + Duration;

    /// <summary>The number of particles that are currently flying.</summary>
    public int Count => flying.Count;

    /// <summary>The greatest distance from the center that a particle can reach.</summary>
    internal float Reach => Area.Length() / 2 + (Speed + Math.Abs(Gravity) * Lifetime / 2) * Lifetime + Size;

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
