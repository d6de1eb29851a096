using Pellorin.Engine;

namespace Pellorin.Core;

/// <summary>The whole game on a platform. Whoever starts it calls <see cref="App.Frame"/> from then on.</summary>
public static class Game
{
    public static void Start(Platform platform)
    {
        App.Start(platform);
        GameScenes.Register();
        App.Scenes.Load("preload");
    }
}
