namespace Pellorin.Map;

/// <summary>Lets a meteor fly past the city every 10 to 20 seconds.</summary>
public sealed class AnimatedMapElementsManager : LoadingStateHandler
{
    SceneObject? animatedMapElementsContainer;

    /// <summary>Returns points at equal distances on the straight line between two points, including both ends.</summary>
    /// <param name="steps">The number of points between the two ends.</param>
    public static List<Vector3> CreatePath(Vector3 origin, Vector3 destination, int steps) =>
        [.. Enumerable.Range(0, steps + 2).Select(step => Vector3.Lerp(origin, destination, step / (steps + 1f)))];

    protected override Task OnLoaderKilled()
    {
        Delay(ShowNext, Random.Shared.Next(5, 20));
        return base.OnLoaderKilled();
    }

    void ShowNext()
    {
        Delay(ShowNext, Random.Shared.Next(10, 20));
        ShowAnimatedMapElement(Random.Shared.Next(2) == 0 ? MapElement.Type.crystalMeteor : MapElement.Type.meteoriteMeteor);
    }

    public void ShowAnimatedMapElement(MapElement.Type type)
    {
        if (animatedMapElementsContainer.Alive() == null)
            SceneObject.Add(animatedMapElementsContainer = new("AnimatedMapElementsContainer"));
        if (ResourceManager.InstantiatePrefab("AnimatedMapElement", ResourceManager.PrefabType.buildings) is not { } made)
            return;
        animatedMapElementsContainer!.Add(made);
        made.Get<AnimatedMapElement>()!.Init(type);
    }
}
