namespace Pellorin.Buildings;

/// <summary>For factories with a queue: the product is dropped into it, or anywhere over the city.</summary>
public sealed class QueueProductDraggable : BaseProductDraggable
{
    /// <summary>Where the factory's screen shows what it offers.</summary>
    internal SceneObject? Offer { get; set; }

    /// <summary>Where it shows what is made and what waits for that.</summary>
    internal SceneObject[] Work { get; set; } = [];

    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        // back where it was, or elsewhere in the lowest quarter, the player has changed his mind
        var place = touch.inputPosition;
        var isMeant = Offer?.Box.Contains(place) != true
            && (place.Y > App.Platform.Graphics.ScreenSize.Height / 4 || Work.Any(part => part.Box.Contains(place)));
        if (isMeant && factory!.Produce(product!))
            ReducedAnimation(product!, factory.Transform.Position);
        base.InputManager_EndedHandler(sender, touch);
    }
}
