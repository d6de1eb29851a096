/*
 * Builds two crowded scenes, one of plain sprites and one of animated skeletons, and lets a
 * FrameWindow measure them. Both get their picture from a temporary SVG file that Run writes first
 * and deletes at the end. Crowd only prepares an action; the scene comes into being when the
 * window calls it with its graphics.
 */
using System.Numerics;

namespace Pellorin.Benchmarks;

/// <summary>Compares a complete frame of the engine with a SpriteBatch that only draws the same quads. Opens a window.</summary>
sealed class FrameBenchmark : IBenchmark
{
    /// <summary>
    /// The ids of the groups are the names that the lines in Motions refer to, so rename them
    /// together.
    /// </summary>
    const string Walker = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="-50 -50 100 100">
          <g id="leg1"><rect x="-20" y="10" width="10" height="30" fill="#444"/></g>
          <g id="leg2"><rect x="10" y="10" width="10" height="30" fill="#444"/></g>
          <g id="arm1"><rect x="-35" y="-20" width="10" height="30" fill="#c84"/></g>
          <g id="body"><rect x="-25" y="-20" width="50" height="35" fill="#28c"/></g>
          <g id="arm2"><rect x="25" y="-20" width="10" height="30" fill="#c84"/></g>
          <g id="head"><circle cx="0" cy="-32" r="14" fill="#fc8"/></g>
          <g id="hat"><rect x="-15" y="-50" width="30" height="8" fill="#c22"/></g>
          <g id="flag"><rect x="30" y="-45" width="18" height="12" fill="#2c2"/></g>
        </svg>
        """;

    /// <summary>
    /// Each track ends with the value it starts with, so that the loop does not jump.
    /// </summary>
    const string Motions = """
        walk 1
          leg1  turn 0:-22 0.5:22 1:-22
          leg2  turn 0:22 0.5:-22 1:22
          arm1  turn 0:18 0.5:-18 1:18
          arm2  turn 0:-18 0.5:18 1:-18
          head  turn 0:-4 0.5:4 1:-4
          body  scale 0:1 0.5:1.02,0.98 1:1
          flag  turn 0:-9 0.5:9 1:-9
          hat   move 0:0,0 0.5:0,3 1:0,0
        """;

    public void Run()
    {
        var folder = Directory.CreateTempSubdirectory("pellorin-benchmark-").FullName;
        try
        {
            var file = Path.Combine(folder, "walker.svg");
            File.WriteAllText(file, Walker);
            var sprite = PictureFile.Read(file);
            var skeleton = SkeletonData.Read(file, new("motions", Motions));

            // The sprites are small, so that the time depends on the number of quads and not on the number of pixels.
            using var window = new FrameWindow(
                ("2,000 sprites", Crowd(2000, () => new SpriteRenderer { Sprite = sprite, Size = new(64, 64) })),
                ("200 skeletons of 8 parts", Crowd(200, () => Walk(new() { Data = skeleton }))));
            window.Run();
        }
        finally
        {
            // Runs after the window is disposed, and also when a measurement throws.
            Directory.Delete(folder, recursive: true);
        }
    }

    static SkeletonAnimation Walk(SkeletonAnimation walker)
    {
        // The name must match the heading in Motions.
        walker.State!.Set(0, "walk", loop: true);
        return walker;
    }

    /// <summary>
    /// Calls make once per object, so each has its own component, while the sprite or skeleton data
    /// is shared.
    /// </summary>
    static Action<IGraphics> Crowd(int count, Func<Component> make) => screen =>
    {
        App.Start(new Platform { Graphics = screen });
        // Rows of 40, centred in depth: count / 800 is half of count / 40 rows at a distance of
        // 0.1. For 2,000 objects, z runs from -2.5 to 2.4 and x from -2.4 to 2.28.
        App.Scenes.Register("crowd", () => Enumerable.Range(0, count)
            .Select(i => new Vector3(i % 40 * 0.12f - 2.4f, 0, i / 40 * 0.1f - count / 800f))
            .Select(place => new SceneObject("one", new() { LocalPosition = place, LocalScale = new(0.5f) }) { make() })
            .Append(new SceneObject("camera") { new WorldCamera() }));
        // Loads by the name registered above, so the order matters.
        App.Scenes.Load("crowd");
    };
}
