namespace Pellorin.Map;

/// <summary>What an animal was given lies before it, and gets less with each bite.</summary>
public sealed class AnimalMeal : DravelObject
{
    /// <summary>In tiles from the middle of the pen. All animals stand at nearly the same place there.</summary>
    static readonly Vector3 place = new(0.85f, 0.1f, -0.45f);

    /// <summary>When the motion "eating" bites, and when it ends.</summary>
    static readonly float[] bites = [0.3f, 0.8f, 1.3f];

    readonly SpriteRenderer food = new() { Layer = SortingLayer.Map, Size = new(48) };

    public static AnimalMeal Make(SceneObject pen)
    {
        var meal = new AnimalMeal();
        pen.Add(new SceneObject("Meal") { meal, meal.food });
        return meal;
    }

    /// <param name="kind">An item.</param>
    /// <param name="order">Before the animal.</param>
    /// <param name="isMirrored">As the animal.</param>
    public void Serve(string kind, int order, bool isMirrored)
    {
        CancelDelays();
        (food.Sprite, food.Order, SceneObject.Active) = (Kit.Sprite(kind), order, true);
        // seen from the corner, the other side is where x and z have changed places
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
