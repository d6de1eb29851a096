namespace Pellorin.Map;

/// <summary>Sends meteors past the city.</summary>
public sealed class AnimatedMapElementsManager : LoadingStateHandler
{
    SceneObject? animatedMapElementsContainer;

    /// <summary>Points at even distances on the straight way, with so many between the ends.</summary>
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
