/*
 * Draws one square cell of the building list: SetData fills it from a BuildingsRules, StateChanged
 * reacts to selection, and both show the border only in the selected state.
 */
namespace Pellorin.Buildings;

/// <summary>A building type in the list of the building catalog.</summary>
public sealed class BuildingInfoItemRenderer : BaseItemRenderer
{
    public const float Size = 122;

    readonly SkeletonGraphic icon = new();
    readonly Picture borderImage = Kit.Picture("tab");

    public static SceneObject Build()
    {
        var row = new BuildingInfoItemRenderer();
        return new("Kind", Box.Fill())
        {
            row,
            Kit.Picture("cell"),
            new SceneObject("Border", Box.Fill()) { row.borderImage },
            new SceneObject("Icon", Box.Fill(12)) { row.icon },
        };
    }

    public override void SetData(object data)
    {
        icon.ShowMapElement(((BuildingsRules)data).name);
        // A punch from an earlier selection may still be running, so it is stopped before the
        // scale is reset; otherwise it would go on changing the scale of the newly shown icon.
        App.Tweens.Stop(icon.SceneObject);
        icon.Transform.LocalScale = Vector3.One;
        borderImage.SceneObject.Active = currentState == States.selected;
    }

    public override void StateChanged(States newState, States oldState)
    {
        base.StateChanged(newState, oldState);
        borderImage.SceneObject.Active = newState == States.selected;
        if (newState == States.selected)
            App.Tweens.PunchScale(icon.SceneObject, new(0.2f, 0.2f, 0), 0.5f);
    }
}
