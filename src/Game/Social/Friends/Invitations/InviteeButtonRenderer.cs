/*
 * Shows the reward for one phase in one of three states: not reached, ready or collected. SetData
 * derives the state from the two flags in the data and can be called repeatedly on the same
 * button. A click changes nothing here: it raises Collect with the current data, and the
 * subscriber grants the gems and calls SetData with the new state.
 */
namespace Pellorin.Social;

/// <summary>A button with which the player collects a reward for the progress of a friend who was invited to the game.</summary>
/// <remarks>The button pulses if the reward can be collected. Before that, a tooltip tells which level the friend has to reach.</remarks>
public sealed class InviteeButtonRenderer : DravelObject
{
    readonly Button button = new();
    readonly TextLocalization rewardText = new();
    readonly CanvasGroup canvasGroup = new();
    readonly InviteeTooltipTrigger trigger = new();
    readonly SceneObject rewardCollected = new("Collected", new Box(46, 46), active: false) { Kit.Picture("chosen") };
    SceneObject rewardCollect = null!;

    public InviteePlayerButtonData? data { get; private set; }

    public event Action<InviteeButtonRenderer, InviteePlayerButtonData>? Collect;

    public static SceneObject Build(InviteeButtonRenderer renderer) => new("Reward", new Box(120, 66))
    {
        renderer, renderer.canvasGroup, renderer.trigger, Kit.Picture("button-green"), renderer.button,
        (renderer.rewardCollect = new("Gems", Box.Fill(new(8, 4, 8, 12)))
        {
            new Row { Spacing = 6, Align = Anchor.Center }, Kit.Icon("gem", 36),
            new SceneObject("Count", new Box(null, 40)) { Kit.Caption(24), renderer.rewardText },
        }),
        renderer.rewardCollected,
    };

    public void SetData(InviteePlayerButtonData newData)
    {
        data = newData;
        rewardCollected.Active = data.collected;
        rewardCollect.Active = !data.collected;
        // The button also accepts clicks before the phase is reached, so a handler of Collect has
        // to check achived itself.
        button.Interactable = !data.collected;
        rewardText.SetText(false, Kit.Number(data.rewardCount));
        canvasGroup.Alpha = data.achived ? 1 : 0.75f;
        trigger.Enabled = !data.achived;
        // An earlier call may have started the endless pulse. Without the stop it would go on
        // after the reward is collected, and without the reset the content would keep the size at
        // which it was stopped.
        App.Tweens.Stop(rewardCollect);
        rewardCollect.Transform.LocalScale = new(1, 1, 1);
        // The random part gives each button a duration from 1.5 to just under 2.5, so that
        // neighbouring buttons do not pulse in step.
        if (data is { achived: true, collected: false })
            App.Tweens.Scale(rewardCollect, new(1.2f, 1.2f, 1), 1.5f + Random.Shared.NextSingle(), Ease.InExpo, loop: Loop.PingPong);
    }

    protected override Task OnCreated()
    {
        button.Clicked += () => Collect.Raise(handler => handler(this, data!));
        return base.OnCreated();
    }

    sealed class InviteeTooltipTrigger() : BaseUIToolTipTrigger(nameof(SimpleTooltip))
    {
        public override void OnPointerUp(PointerEvent? pointer)
        {
            // There is no reward to describe until the first SetData, and no tooltip once the
            // phase is achieved.
            if (!Enabled || Get<InviteeButtonRenderer>()?.data is not { } reward)
                return;
            data = _localization.GetString("popup_notify_progression_invitation_reward_message",
                InviteeRewardData.Ask("@invitationRedeemLevel", reward.buttonIndex));
            base.OnPointerUp(pointer);
        }
    }
}
