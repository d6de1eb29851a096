/*
 * Gives derived toasts a clickable body with an icon and a text. A derived class passes its new
 * object to Build, and its SetData calls this one first, which stores the bundle and sets the
 * icon, before it fills bodyText. ToastManager then slides the toast in, and its transition calls
 * switch the button on and off.
 */
namespace Pellorin.Ui;

/// <summary>A toast (a short message at the lower edge of the window) with an icon and a text, which the player can click.</summary>
/// <remarks>The toast reacts to clicks only after it has slid in.</remarks>
public abstract class DefaultToast : BaseToast
{
    const float IconHeight = 60;

    readonly Button button = new() { Interactable = false, DisabledColor = Color.White };
    readonly Picture icon = new(Kit.Sprite("star"));

    protected TextLocalization bodyText { get; } = new();
    protected Dictionary<string, object>? bundle { get; private set; }

    public override void SetData(ToastQueueData request)
    {
        base.SetData(request);
        if (request.bundle is not Dictionary<string, object> given)
            return;
        bundle = given;
        // The height stays at 60 and the width follows the image's proportions, so a 120 by 80
        // sprite becomes 90 by 60. An unknown name keeps the current icon.
        if (given.TryGetValue("icon", out var name) && Kit.Sprite((string)name) is { } sprite)
            (icon.Sprite, icon.Box.Size) = (sprite, new(sprite.Size.X / sprite.Size.Y * IconHeight, IconHeight));
    }

    public override void OnShowTransitionCompleted() => button.Interactable = true;

    public override void OnHideTransitionStarted() => button.Interactable = false;

    protected static SceneObject Build(DefaultToast toast)
    {
        toast.button.Clicked += toast.OnClick;
        return new("Toast", Box.At(0, 26, null, 96, Anchor.Bottom))
        {
            toast,
            Kit.Picture("tooltip"),
            toast.button,
            new Row { Padding = new(28, 10, 32, 16), Spacing = 18, Align = Anchor.Center },
            new SceneObject("Icon", new Box(IconHeight, IconHeight)) { toast.icon },
            new SceneObject("Text", new Box { MaxWidth = 560 })
            {
                new Label { FontSize = 24, IsBold = true, Color = Kit.Ink, Wraps = true, Anchor = Anchor.Left },
                toast.bodyText,
            },
        };
    }

    void OnClick()
    {
        if (toastQueueData?.callback is { } callback)
        {
            // Edit mode ends and its pop comes before the callback, so a screen that the callback
            // opens is not the one popped.
            if (Building.EDIT_MODE)
            {
                Building.EDIT_MODE = false;
                _navigator.Pop(false);
            }
            callback();
        }
        // Runs without a callback too, so a click then just dismisses the toast.
        _toastManager.Finish();
    }
}
