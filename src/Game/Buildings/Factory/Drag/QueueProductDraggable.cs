namespace Pellorin.Buildings;

/// <summary>A product that the player drags from a factory's list of products to the factory's queue to order it.</summary>
/// <remarks>Dropping the product over the city also orders it.</remarks>
public sealed class QueueProductDraggable : BaseProductDraggable
{
    /// <summary>The list of available products on the factory's screen. Dropping a product there does not order it.</summary>
    internal SceneObject? Offer { get; set; }

    /// <summary>
    /// The parts of the factory's screen that show the current production and the queue. Dropping a product there orders it.
    /// </summary>
    internal SceneObject[] Work { get; set; } = [];

    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        // A drop on the list of products cancels the order. So does a drop in the lowest quarter of the window, except on the current
        // production and the queue.
        var place = touch.inputPosition;
        var isMeant = Offer?.Box.Contains(place) != true
            && (place.Y > App.Platform.Graphics.ScreenSize.Height / 4 || Work.Any(part => part.Box.Contains(place)));
        if (isMeant && factory!.Produce(product!))
            ReducedAnimation(product!, factory.Transform.Position);
        base.InputManager_EndedHandler(sender, touch);
    }
}
