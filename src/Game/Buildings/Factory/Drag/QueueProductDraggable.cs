using Pellorin.Engine;
using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>For factories with a queue: the product is dropped into it, anywhere over the city.</summary>
public sealed class QueueProductDraggable : BaseProductDraggable
{
    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        // in the lowest quarter the player has changed his mind
        if (touch.inputPosition.Y > App.Platform.Graphics.ScreenSize.Height / 4 && factory!.Produce(product!))
            ReducedAnimation(product!, factory.Transform.Position);
        base.InputManager_EndedHandler(sender, touch);
    }
}
