/*
 * Advances particle effects in fixed steps of a quarter second and checks how many particles are
 * alive, whether the effect has finished and which color is drawn. Counts does the stepping for
 * the tests of numbers; the color test steps and draws by itself.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class ParticleTests
{
    /// <summary>
    /// Continues from the current state of the effect, so a second call needs a Restart to begin
    /// anew.
    /// </summary>
    static int[] Counts(Particles particles, int steps)
    {
        var counts = new int[steps];
        for (var i = 0; i < steps; i++)
        {
            particles.Step(0.25f);
            counts[i] = particles.Count;
        }
        return counts;
    }

    [Fact]
    public void A_burst_and_a_stream_of_particles_start_after_their_delay_and_end()
    {
        var burst = new Particles { Burst = 5, Delay = 0.5f, Duration = 0.5f, Lifetime = 0.5f };
        Assert.Equal([0, 5, 5, 0, 0], Counts(burst, 5));
        Assert.True(burst.IsFinished);

        // The stream creates 1.5 particles per step, and only whole ones count: 1, 3, 4, 6. After
        // one second creation stops and the oldest expire first.
        var stream = new Particles { Rate = 6, Duration = 1, Lifetime = 1 };
        Assert.Equal([1, 3, 4, 6, 5, 3, 2, 0], Counts(stream, 8));
        Assert.True(stream.IsFinished);
        stream.Restart();
        Assert.Equal([1, 3], Counts(stream, 2));
    }

    [Fact]
    public void A_looping_particle_effect_never_ends()
    {
        // Twenty steps last ten durations. At most two bursts of three may overlap.
        var particles = new Particles { Burst = 3, Duration = 0.5f, Lifetime = 0.5f, Loops = true };
        Assert.All(Counts(particles, 20), count => Assert.InRange(count, 1, 6));
    }

    [Fact]
    public void Particles_fade_through_their_colors()
    {
        using var screen = new BitmapGraphics();
        var painter = new Painter(screen);
        Color[] life = [Color.Parse("#f00"), Color.Parse("#00f"), Color.Parse("#0f0")];
        var particles = new Particles { Burst = 1, Lifetime = 1, Speed = 0, Size = 40, Colors = life };
        // The particle is 0, 0.25 and 0.5 seconds old when drawn, which gives the first color, an
        // even mix of the first two, and the second.
        string[] colors = [.. Enumerable.Range(0, 3).Select(_ =>
        {
            particles.Step(0.25f);
            painter.Begin();
            particles.Draw(painter, Matrix3x2.CreateTranslation(100, 100), Color.White);
            painter.End();
            return screen.ColorAt(100, 100);
        })];
        // The particle was created at the end of the first step.
        Assert.Equal(["#ff0000", "#800080", "#0000ff"], colors);
    }
}
