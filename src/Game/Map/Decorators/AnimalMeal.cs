namespace Pellorin.Map;

/// <summary>Displays the food in front of an animal that the player has just fed.</summary>
/// <remarks>The food gets smaller with each bite.</remarks>
public sealed class AnimalMeal : DravelObject
{
    /// <summary>The position of the food, in tiles from the middle of the animal home.</summary>
    /// <remarks>All animals stand at nearly the same position in their homes.</remarks>
    static readonly Vector3 place = new(0.85f, 0.1f, -0.45f);

    /// <summary>The times in seconds at which an animal bites into its food during the "eating" animation.</summary>
    /// <remarks>The food disappears after the last bite.</remarks>
    static readonly float[] bites = [0.3f, 0.8f, 1.3f];

    readonly SpriteRenderer food = new() { Layer = SortingLayer.Map, Size = new(48) };

    public static AnimalMeal Make(SceneObject pen)
    {
        var meal = new AnimalMeal();
        pen.Add(new SceneObject("Meal") { meal, meal.food });
        return meal;
    }

    /// <summary>
    /// Shows food of the given item type in front of the animal, and lets the food shrink until the animal has eaten it. The drawing order
    /// must be higher than the animal's.
    /// </summary>
    /// <param name="isMirrored">Whether the animal is mirrored, so that the food must appear on its other side.</param>
    public void ShowFood(string kind, int order, bool isMirrored)
    {
        CancelDelays();
        (food.Sprite, food.Order, SceneObject.Active) = (Kit.Sprite(kind), order, true);
        // The camera looks diagonally at the map, so swapping x and z with the opposite sign mirrors a position on the screen.
        Transform.LocalPosition = _tileManager2.tilesData.tileSize * (isMirrored ? new Vector3(-place.Z, place.Y, -place.X) : place);
        Transform.LocalScale = Vector3.One;
        for (var i = 0; i < bites.Length; i++)
        {
            var rest = 1 - (i + 1f) / bites.Length;
            Delay(() => App.Tweens.Scale(SceneObject, new(rest, rest, 1), 0.15f, Ease.OutSine), bites[i]);
        }
        Delay(() => SceneObject.Active = false, bites[^1] + 0.2f);
    }
}
