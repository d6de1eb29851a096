namespace Pellorin.Buildings;

/// <summary>For factories with a queue: the product is dropped into it, or anywhere over the city.</summary>
public sealed class QueueProductDraggable : BaseProductDraggable
{
    /// <summary>Where the factory's screen shows its work.</summary>
    internal SceneObject? Queue { get; set; }

    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        // elsewhere in the lowest quarter the player has changed his mind
        var isMeant = touch.inputPosition.Y > App.Platform.Graphics.ScreenSize.Height / 4 || Queue?.Box.Contains(touch.inputPosition) == true;
        if (isMeant && factory!.Produce(product!))
            ReducedAnimation(product!, factory.Transform.Position);
        base.InputManager_EndedHandler(sender, touch);
    }
}
