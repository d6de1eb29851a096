namespace Pellorin.Store;

/// <summary>Simulates an advert network when the game plays against the local server.</summary>
/// <remarks>Instead of a video it shows a page with a countdown.</remarks>
sealed class LocalVideoNetwork : IVideoNetwork
{
    public bool IsReady { get; private set; }

    public void Initialize(string account, Action initialized) => Later(initialized);

    public void Load(string placement) => Later(() => IsReady = true);

    public void Show(Action? rewarded, Action<bool>? closed)
    {
        IsReady = false;
        GUIUtils.canvas!.SceneObject.Add(AdvertPage.Build(isCompleted =>
        {
            if (isCompleted)
                rewarded?.Invoke();
            closed?.Invoke(isCompleted);
        }));
    }

    static void Later(Action answer) => Answer(answer).LogFailure(nameof(LocalVideoNetwork));

    static async Task Answer(Action answer)
    {
        await Task.Delay(TimeSpan.FromSeconds(0.1), App.Clock);
        answer();
    }
}
