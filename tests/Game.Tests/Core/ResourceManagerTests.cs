/*
 * Checks how ResourceManager finds assets in the content folder and creates objects from
 * registered templates. Each test gets an empty content folder of its own, so an asset is missing
 * unless the test writes it there first. The checks compare object identity to see what is cached,
 * names to see which template was chosen, and log lines to see how often a miss is reported.
 */
using static Pellorin.Core.ResourceManager;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Core;

public sealed class ResourceManagerTests : GameTest
{
    /// <summary>
    /// Field initializers run before the constructor, so the folder exists when Start receives it.
    /// </summary>
    readonly string content = Directory.CreateTempSubdirectory("pellorin-content-").FullName;

    public ResourceManagerTests() => Start(content);

    public override void Dispose()
    {
        // The application is shut down first, since it may still use files in the folder that is
        // deleted next.
        base.Dispose();
        Directory.Delete(content, recursive: true);
    }

    /// <summary>
    /// Takes a path relative to the content folder and creates the folders in between.
    /// </summary>
    void Write(string path, byte[] bytes)
    {
        path = Path.Combine(content, path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
    }

    [Fact]
    public void Missing_texts_templates_and_skeletons_are_logged_once_but_sounds_and_atlases_each_time()
    {
        // The second round tells whether a miss is remembered. The first logs five errors, the
        // second only those for the sound and the atlas.
        for (var i = 0; i < 2; i++)
        {
            Assert.Null(GetTextAsset("rules"));
            Assert.Null(GetPrefab("mill", PrefabType.buildings));
            Assert.Null(GetSkeleton("mill", SkeletonType.world, isOutline: true));
            Assert.Null(GetAudio("mill", AudioType.mapElements));
            Assert.Null(GetSprite("mill", AtlasName.gui));
        }

        Assert.Equal(
        [
            "ERROR | Texts/rules not found.", "ERROR | Prefabs/buildings/mill not found.",
            "ERROR | Skeletons/world/mill_SkeletonData_white not found.",
            "ERROR | Sounds/mapElements/mill not found.", "ERROR | Images/gui not found.",
            "ERROR | Sounds/mapElements/mill not found.", "ERROR | Images/gui not found.",
        ], LogLines());
    }

    [Fact]
    public void Existing_assets_are_loaded_only_once()
    {
        Write("Texts/rules.xml", [1, 2]);
        // The sound snap is described in text: it refers to the instrument wood, which the first
        // file must define.
        Write("Sounds/instruments.txt", "wood fade=100"u8.ToArray());
        Write("Sounds/others.txt", "snap wood C5"u8.ToArray());
        var svg = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 8 8'><g id='body'><rect width='8' height='8'/></g></svg>"u8.ToArray();
        Write("Art/Gui/gem.svg", svg);
        Write("Art/Map/mill.svg", svg);
        Write("Art/motions.txt", []);

        Assert.Equal([1, 2], GetTextAsset("rules"));
        // Same compares references, so an equal asset that was loaded a second time would fail.
        Assert.Same(GetAudio("snap", AudioType.others)!, GetAudio("snap", AudioType.others));
        Assert.Same(GetSprite("gem", AtlasName.gui), GetSprite("gem", AtlasName.gui));
        Assert.Same(GetSkeleton("mill", SkeletonType.world), GetSkeleton("mill", SkeletonType.world));
        // The outline is a variant with its own look, so it must not be answered with the normal
        // skeleton loaded just before.
        Assert.Equal(Look.Outline, GetSkeleton("mill", SkeletonType.world, isOutline: true)!.Look);
        // Names are case-sensitive. The atlas itself exists, so the miss is only a warning, not an
        // error as for a missing atlas.
        Assert.Null(GetSprite("Gem", AtlasName.gui));
        Assert.Equal(["WARN | Sprite Gem Does not exist in Images/gui."], LogLines());
    }

    [Fact]
    public void A_template_with_the_exact_name_precedes_templates_for_a_name_pattern()
    {
        Templates.Add("FactorymillPrefab", () => new SceneObject("the mill"));
        Templates.Add("Factory*Prefab", name => new SceneObject(name));
        Templates.Add("*Prefab", name => new SceneObject("other " + name));

        // The second name fits both patterns and must go to the narrower one, which was added
        // first. A template function receives the text that the star stands for, such as bakery or
        // House, not the whole name.
        Assert.Equal(["the mill", "bakery", "other House"], new[] { "FactorymillPrefab", "FactorybakeryPrefab", "HousePrefab" }
            .Select(name => InstantiatePrefab(name, PrefabType.buildings)!.Name));
    }

    [Fact]
    public void A_poolable_template_reuses_its_instance_until_that_is_destroyed()
    {
        Templates.Add("card", () => new SceneObject("card"));
        var card = InstantiatePrefab("card", PrefabType.tooltips, poolable: true)!;
        // Puts the card into a scene, so that it can later be destroyed like any object in use.
        App.Scenes.Open.Last().Add(card);
        Assert.Same(card, InstantiatePrefab("card", PrefabType.tooltips, poolable: true));
        // Without the poolable flag a new object is made even though a pooled one exists.
        Assert.NotSame(card, InstantiatePrefab("card", PrefabType.tooltips));

        card.Destroy();
        // Runs a frame so that the destruction is complete before the template is used again.
        App.Frame();
        Assert.NotSame(card, InstantiatePrefab("card", PrefabType.tooltips, poolable: true));
    }

    [Theory]
    [InlineData(1, "panda")]
    [InlineData(2, "simple panda")]
    public void Players_in_the_second_test_group_see_simplified_animals(int group, string seen)
    {
        var rules = NewRules();
        rules.Formula("simplified_animal_food_test", Return(group));
        // The script engine must be in a scene before the next line can reach it through its
        // static instance.
        App.Scenes.Open.Last().Add(new SceneObject("session") { new ScriptEngine() });
        ScriptEngine.instance!.SetScript(rules);
        Templates.Add("FactorySinglepandaPrefab", () => new SceneObject("panda"));
        // The second group gets the template of the same name under Test/, while the caller asks
        // for the plain name in both cases.
        Templates.Add("Test/FactorySinglepandaPrefab", () => new SceneObject("simple panda"));

        Assert.Equal(seen, InstantiatePrefab("FactorySinglepandaPrefab", PrefabType.buildings)!.Name);
    }
}
