using Pellorin.Engine;

namespace Pellorin.Core;

/// <summary>The whole game. It runs in an application that was started with <see cref="App.Start"/> and goes on frame by frame.</summary>
public static class Game
{
    public static void Start()
    {
        GameScenes.Register();
        App.Scenes.Load("preload");
    }
}
