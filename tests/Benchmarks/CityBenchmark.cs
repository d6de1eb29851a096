using System.Numerics;
using Pellorin.Desktop;
using Pellorin.LocalServer;

namespace Pellorin.Benchmarks;

/// <summary>
/// Measures the frames of the sample city: as it is, while a house is dragged, with ten times as many buildings, and with nine copies of
/// the city outside of the view.
/// </summary>
sealed class CityBenchmark : IBenchmark
{
    public void Run()
    {
        var folder = Directory.CreateTempSubdirectory("pellorin-benchmark-").FullName;
        using var host = new WebHost(
            new GameServer(new GameContent(Path.Combine(AppContext.BaseDirectory, "content"), GameContent.SampleCity)));

        void Play(IGraphics screen, Func<int, Vector3> placeOfCopy, int copies)
        {
            App.Start(new Engine.Platform { Graphics = screen, DataFolder = folder, OpenNetwork = NonLocalProxy.Open });
            Core.Game.Start(host.Url);
            PlayUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
            // The camera starts to move within a second. Wait until it rests, because both sides of the comparison must draw the same
            // image.
            var soon = App.Time + 1;
            PlayUntil(() => App.Time > soon && CameraPan.instance is { isZooming: false, isMoving: false });
            PopupManager.instance!.RemoveAll(); // Otherwise an open popup would be measured, too.
            PlayUntil(() => PopupManager.instance.openPopups.Count == 0);
            var things = SceneManager.instance!.mapElements.Where(thing => !thing.isExtension && thing is not Map.Platform);
            foreach (var thing in things.ToList())
                for (var i = 1; i <= copies; i++)
                    Copy(thing.Get<FixedSkeletonAnimation>()!, placeOfCopy(i));
        }

        void PlayAndDrag(IGraphics screen)
        {
            Play(screen, _ => default, 0);
            SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(MapElement.Type.house)!),
                inLoop: false);
            App.Frame();
            SceneManager.instance.SceneObject.Add(new Drag());
        }

        using var window = new FrameWindow(
            ("city", screen => Play(screen, _ => default, 0)),
            ("a house is dragged", PlayAndDrag),
            ("ten times as full", screen => Play(screen, i => new(i * 0.11f, 0, i * 0.07f), 9)),
            ("nine more out of sight", screen => Play(screen, i => new(i * 20, 0, 0), 9)));
        window.Run();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A simulated finger that drags the new house in circles, by the width of a tile every few frames.</summary>
    sealed class Drag : Component, IFrameHook
    {
        readonly TouchTracker fingers = new();
        int step;

        public void OnFrame()
        {
            var view = WorldCamera.Main!.View;
            var (sin, cos) = MathF.SinCos(step / 10f);
            var point = view.ToScreen(TileTouchHandler.PREVIEWED_ELEMENT!.Transform.Position);
            if (step++ == 0)
                fingers.Press(0, point);
            else
                fingers.Move(0, new Vector2(view.Width, view.Height) * (new Vector2(sin, cos) * 0.2f + new Vector2(0.5f)));
            fingers.Fill(App.Input.Touches);
        }
    }

    static void PlayUntil(Func<bool> isDone)
    {
        while (!isDone())
        {
            App.Frame();
            Thread.Sleep(1);
        }
    }

    static void Copy(FixedSkeletonAnimation original, Vector3 by)
    {
        var copy = new FixedSkeletonAnimation { Data = original.Data, Order = original.Order };
        original.SceneObject.Parent!.Add(new SceneObject("copy", new() { LocalPosition = original.Transform.Position + by }) { copy });
        if (original.AnimationName != "")
            copy.SetAnimation(original.AnimationName, true);
    }
}
