/*
 * Draws one position's customer from a state that the order screen sets, and animates the changes.
 * Each state change ends in ShowState, which switches the coloured backgrounds, head and waiting
 * sign on or off. Scaling runs separately: Enter pops the content in, and Grow enlarges it on
 * selection. Both scale the same content object, so each stops its running tweens first.
 */
namespace Pellorin.Trade;

/// <summary>
/// The button for one customer at the top of the order station's screen, which is green if the player can serve the customer now.
/// </summary>
/// <remarks>It shows the customer's head.</remarks>
public sealed class OrderRequestBubble : DravelObject
{
    public enum OrderRequestBubbleState { Waiting, CanFulfill, CannotFulfill, NotAvailable }

    readonly SceneObject greenBubble, blueBubble, waitingIndicator, content;
    readonly SceneObject purchaseCharacter;
    readonly Picture picture = new() { PreservesAspect = true };

    OrderRequestBubbleState _state = OrderRequestBubbleState.NotAvailable;
    /// <summary>
    /// While true, the state property reads NotAvailable, but assignments are still stored in
    /// _state and appear when the pause ends.
    /// </summary>
    bool switchingToNewOrderAnimation;

    OrderRequestBubble(Action select)
    {
        content = new("Content", Box.Fill())
        {
            (greenBubble = new("Green", Box.Fill()) { Kit.Picture("customer-green") }),
            (blueBubble = new("Blue", Box.Fill()) { Kit.Picture("customer-blue") }),
            (purchaseCharacter = new("Character", Box.Fill(new(14, 10, 14, 24))) { picture }),
            (waitingIndicator = new("Waiting", Box.Fill(new(24, 18, 24, 34))) { Kit.Icon("waiting", 48) }),
        };
        Button = new(select);
    }

    public Button Button { get; }

    public static SceneObject Build(Action select)
    {
        var bubble = new OrderRequestBubble(select);
        return new("OrderRequestBubble", Box.Fill())
        {
            bubble, bubble.Button, new OrderBalloonTrainingListener { key = { "point_order_balloon" } }, bubble.content,
        };
    }

    public bool IsSelected
    {
        get;
        set
        {
            // The screen assigns this to all bubbles at once, so an unchanged value must not
            // restart a tween or cut off Enter.
            if (field == value)
                return;
            field = value;
            Grow(content, value ? 1.25f : 1, 0.2f, pulse: 0.05f);
            Grow(purchaseCharacter, value ? 1.2f : 1, value ? 0.4f : 0.2f, pulse: 0.1f);
        }
    }

    public OrderRequestBubbleState state
    {
        get => switchingToNewOrderAnimation ? OrderRequestBubbleState.NotAvailable : _state;
        set
        {
            // Only a customer who appears at an empty position pops in; a change such as
            // CannotFulfill to CanFulfill just swaps the background.
            if (_state == OrderRequestBubbleState.NotAvailable && value != _state)
                Enter();
            _state = value;
            ShowState();
        }
    }

    public void SetCharacterImage(MapElement.Type type) =>
        picture.Sprite = Kit.Sprite("Order-Bubble-Character-" + OrderStage.GetImageName(type));

    /// <summary>Hides the customer who has left, and shows the next customer at the same position a moment later.</summary>
    public async Task SwitchToNewOrderAnimation()
    {
        switchingToNewOrderAnimation = true;
        ShowState();
        await Task.Delay(TimeSpan.FromMilliseconds(600), App.Clock);
        switchingToNewOrderAnimation = false;
        // During the pause the screen may have removed this bubble, or no new customer may have
        // come; in the latter case the setter calls Enter later.
        if (IsDestroyed || _state == OrderRequestBubbleState.NotAvailable)
            return;
        Enter();
        ShowState();
    }

    void ShowState()
    {
        greenBubble.Active = state == OrderRequestBubbleState.CanFulfill;
        blueBubble.Active = state is OrderRequestBubbleState.Waiting or OrderRequestBubbleState.CannotFulfill;
        purchaseCharacter.Active = state is OrderRequestBubbleState.CanFulfill or OrderRequestBubbleState.CannotFulfill;
        waitingIndicator.Active = state == OrderRequestBubbleState.Waiting;
    }

    void Enter()
    {
        // Enter ends at scale 1, which would undo the 1.25 of a selected bubble.
        if (IsSelected)
            return;
        App.Tweens.Stop(content);
        content.Transform.LocalScale = Vector3.Zero;
        App.Tweens.Scale(content, Vector3.One, 0.3f, Ease.OutBack, delay: 0.4f);
    }

    static void Grow(SceneObject part, float scale, float seconds, float pulse)
    {
        App.Tweens.Stop(part);
        App.Tweens.Scale(part, new(scale, scale, 1), seconds, scale > 1 ? Ease.OutBack : Ease.OutCubic, onEnd: scale > 1 ? Pulse : null);

        // Swings between scale and scale + pulse, for example 1.25 and 1.3, until the next Grow or
        // Enter stops it.
        void Pulse() => App.Tweens.Scale(part, new(scale + pulse, scale + pulse, 1), 1, Ease.InOutSine, delay: 2, loop: Loop.PingPong);
    }
}
