namespace Pellorin.Buildings;

/// <summary>
/// A product that the player drags from the screen of a factory with a queue. Dropping the product on the queue or over the city orders it.
/// </summary>
public sealed class QueueProductDraggable : BaseProductDraggable
{
    /// <summary>
    /// The part of the factory's screen that lists the available products. A product that is dropped there is not ordered.
    /// </summary>
    internal SceneObject? Offer { get; set; }

    /// <summary>
    /// The parts of the factory's screen that show the current production and the queue. A product that is dropped there is ordered.
    /// </summary>
    internal SceneObject[] Work { get; set; } = [];

    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        // A drop on the list of products, or anywhere else in the lowest quarter of the window, cancels the order.
        var place = touch.inputPosition;
        var isMeant = Offer?.Box.Contains(place) != true
            && (place.Y > App.Platform.Graphics.ScreenSize.Height / 4 || Work.Any(part => part.Box.Contains(place)));
        if (isMeant && factory!.Produce(product!))
            ReducedAnimation(product!, factory.Transform.Position);
        base.InputManager_EndedHandler(sender, touch);
    }
}
