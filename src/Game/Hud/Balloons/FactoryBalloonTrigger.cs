/*
 * Turns the full slots of a factory into a list of item types and keeps the balloon in step with
 * it. A storage update refills the list, then shows the balloon or destroys its renderer.
 * Selection and edit mode leave the list alone: they only check needsBalloon again, and shrink the
 * balloon out of sight if it is false. Subclasses reuse this path with their own list, condition
 * or handlers.
 */
namespace Pellorin.Hud;

/// <summary>Shows a balloon above a factory with the products that the player can collect there.</summary>
public class FactoryBalloonTrigger(MapElement building) : BaseBalloonTrigger(building, ProductBalloonRenderer.Build)
{
    /// <summary>The types of the items that the balloon shows, without duplicates.</summary>
    protected readonly List<Resource.Type> thumbnails = [];

    /// <summary>
    /// Read from the renderer once, before the first animation sets X and Y to 0. A later reading
    /// could catch a half-shrunken balloon and make that its full size.
    /// </summary>
    Vector3 balloonScale;

    protected virtual bool needsBalloon => factory != null && thumbnails.Count > 0 && !Building.EDIT_MODE;

    protected Factory2? factory => owner as Factory2;

    protected ProductBalloonRenderer? productBalloonRenderer => balloonRenderer as ProductBalloonRenderer;

    public override void InstantiateRenderer()
    {
        base.InstantiateRenderer();
        if (balloonScale == default)
            balloonScale = productBalloonRenderer!.Transform.LocalScale;
        productBalloonRenderer!.SetData(thumbnails.ToList());
        EnableBalloon(true);
    }

    protected override Task OnCreated()
    {
        owner.Selected += Factory_SelectHandler;
        Building.OnEditModeChange += Building_OnEditModeChangeHandler;
        if (factory is { } maker)
        {
            maker.DataUpdate += Factory_DataUpdateHandler;
            Factory_DataUpdateHandler(maker); // The factory may already contain finished products, for which it raises no further event.
        }
        return base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        // The event belongs to the type, not to one building, so it would keep calling this
        // trigger after its end.
        Building.OnEditModeChange -= Building_OnEditModeChangeHandler;
        base.OnDestroyed();
    }

    protected virtual void Factory_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        if (needsBalloon)
            InstantiateRenderer();
        else
            EnableBalloon(false);
    }

    protected virtual void Building_OnEditModeChangeHandler(BuildingEvent.EditModeEventArgs args)
    {
        if (needsBalloon)
            InstantiateRenderer();
        else
            EnableBalloon(false);
    }

    protected void EnableBalloon(bool enable)
    {
        if (balloonRenderer is not { } balloon)
            return;
        var view = balloon.SceneObject;
        // A shrinking that still runs would otherwise compete with the new animation for the same
        // scale.
        App.Tweens.Stop(view);
        if (enable)
        {
            view.Transform.LocalScale = new(0, 0, balloonScale.Z);
            view.Active = true;
            App.Tweens.Scale(view, balloonScale, 0.3f, Ease.OutBack, 0.3f);
        }
        else if (view.Active)
        {
            view.Transform.LocalScale = balloonScale;
            App.Tweens.Scale(view, new(0, 0, balloonScale.Z), 0.3f, Ease.InSine, onEnd: DestroyRenderer_Completed);
        }
    }

    /// <summary>
    /// Runs when the shrinking ends, by which time the balloon may be gone. It only deactivates the
    /// object; the renderer stays.
    /// </summary>
    void DestroyRenderer_Completed() => balloonRenderer?.SceneObject.Active = false;

    void Factory_DataUpdateHandler(Factory2 sender)
    {
        // Must come before needsBalloon, which counts this list. Three full slots with types A, A
        // and B give two bubbles.
        thumbnails.Clear();
        thumbnails.AddRange(sender.storage.Where(slot => slot.state == FactorySlot.State.full).Select(slot => slot.product!.type)
            .Distinct());
        if (needsBalloon)
            InstantiateRenderer();
        else
            DestroyRenderer();
    }
}
