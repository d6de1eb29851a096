namespace Pellorin.Map;

/// <summary>Creates the creatures that walk through the city. A larger city has more of them.</summary>
public sealed class MovingCharacterBuilder : LoadingStateHandler
{
    /// <summary>The number of creatures that were created so far.</summary>
    /// <remarks>It determines the type of the next creature, so that all types take turns.</remarks>
    int characterindex;

    public static MovingCharacterBuilder? instance => Single<MovingCharacterBuilder>.Instance;

    protected override Task OnLoaderKilled()
    {
        if (int.Parse(_scriptEngine.GetConstant("CHARACTER_BUILDER_IS_ACTIVE")) != 0 && _sceneManager.GetPlatformPositions().Count is > 0
            and var land)
        {
            var MaxMovingCharacterCount = Math.Max(1, (int)(land / float.Parse(_scriptEngine.GetConstant("CHARACTER_COUNT_DEVIDER"))));
            for (var i = 0; i < MaxMovingCharacterCount; i++)
                AddCharacter(Character.CharState.appearing, Random.Shared.Next(31) / 10f);
        }
        return base.OnLoaderKilled();
    }

    /// <summary>Adds a new creature to the city after the given number of seconds.</summary>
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
