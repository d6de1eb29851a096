/*
 * Registers a scene of 49 sprites in a 7 by 7 grid around the origin, plus a camera, and then
 * loads it by name.
 */
using System.Numerics;
using Pellorin.Engine;

namespace Pellorin.Desktop;

/// <summary>A small town to look at, until the game's own first scene is there.</summary>
static class FirstScene
{
    const float Tile = 64 / WorldView.DrawingUnits;

    public static void Open()
    {
        var art = new SpriteSheet(Path.Combine(App.Platform.ContentFolder, "Art", "Map"));
        var things = art.All.ToList();
        // Index 10 gives X 0 and Z -2 and, with 20 pictures, picture 50 % 20 = 10. There must be
        // at least one picture, because the remainder divides by their count.
        App.Scenes.Register("first", () => Enumerable.Range(0, 49)
            .Select(i => (X: i % 7 - 3, Z: i / 7 - 3, Picture: things[i * 5 % things.Count]))
            .OrderBy(thing => thing.X - thing.Z)
            .Select(thing => new SceneObject(thing.Picture.Name, new() { LocalPosition = new Vector3(thing.X, 0, thing.Z) * 4 * Tile })
            {
                new SpriteRenderer { Sprite = thing.Picture },
            })
            .Append(new SceneObject("Camera") { new WorldCamera() }));
        App.Scenes.Load("first");
    }
}
