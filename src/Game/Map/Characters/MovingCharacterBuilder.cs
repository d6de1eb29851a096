namespace Pellorin.Map;

/// <summary>Lets creatures walk about the city: the more, the larger it is.</summary>
public sealed class MovingCharacterBuilder : LoadingStateHandler
{
    /// <summary>How many were made so far; the kinds take turns.</summary>
    int characterindex;

    public static MovingCharacterBuilder? instance => Single<MovingCharacterBuilder>.Instance;

    protected override Task OnLoaderKilled()
    {
        if (int.Parse(_scriptEngine.GetConstant("CHARACTER_BUILDER_IS_ACTIVE")) != 0 && _sceneManager.GetPlatformPositions().Count is > 0 and var land)
        {
            var MaxMovingCharacterCount = Math.Max(1, (int)(land / float.Parse(_scriptEngine.GetConstant("CHARACTER_COUNT_DEVIDER"))));
            for (var i = 0; i < MaxMovingCharacterCount; i++)
                AddCharacter(Character.CharState.appearing, Random.Shared.Next(31) / 10f);
        }
        return base.OnLoaderKilled();
    }

    /// <param name="state">What it begins with.</param>
    /// <param name="delay">In seconds.</param>
    public void AddCharacter(Character.CharState state, float delay) => Delay(() => InstatiateNewCharacter(state), delay);

    void InstatiateNewCharacter(Character.CharState state)
    {
        if (ResourceManager.InstantiatePrefab("CharacterPrefab", ResourceManager.PrefabType.buildings) is not { } made
            || _appController.assetsData.characters is not { Length: > 0 } kinds)
            return;
        SceneObject.Add(made);
        made.Get<Character>()!.InitCharacter(
            new BuildingData { Type = (int)kinds[characterindex % kinds.Length].type, Id = characterindex }, state);
        characterindex++;
    }
}
