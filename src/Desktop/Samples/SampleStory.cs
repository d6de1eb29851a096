namespace Pellorin.Desktop;

/// <summary>Opens a page of the opening story, which new players see before the game.</summary>
static class SampleStory
{
    public static void Open(int number)
    {
        var template = number == 1 ? "InitialStory1" : $"InitialStory{number}_g1";
        var built = ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.fullScreenStories)!;
        GUIUtils.canvas!.SceneObject.Add(built);
        var page = built.Get<FullScreenStoryPage>()!;
        page.ActivateAnimation();
        page.SetStoryText().LogFailure(nameof(SampleStory));
        page.RunEntranceAnimationAsync().LogFailure(nameof(SampleStory));
    }
}
