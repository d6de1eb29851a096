/*
 * Chooses the message, the sign-up button and the countdown's visibility from the state of the
 * ship race. SetData, state changes and the answer to a sign-up request all pass through
 * UpdateView, so the rules for each state are in one place. The view stays subscribed from
 * OnStarted to OnDestroyed and also updates while inactive, but a state change restarts the
 * countdown only while it is active.
 */
using static Pellorin.Social.CoopManager;

namespace Pellorin.Social;

/// <summary>The view that shows until when the player's tribe can sign up for the next ship race.</summary>
/// <remarks>The button to register is only visible to the tribe's creator and elders.</remarks>
public sealed class CoopEnrollView : CoopBaseView
{
    readonly Button enrollButton = new();
    readonly TextLocalization message = new();
    SceneObject enroll = null!;

    public static SceneObject Build(CoopEnrollView view) => new("Enrolment", Box.Fill(), active: false)
    {
        view,
        new Column { Spacing = 22, Align = Anchor.Center },
        new SceneObject("Ship", new Box(430, 220))
        {
            new SkeletonGraphic { Data = ResourceManager.GetSkeleton("coopShip", ResourceManager.SkeletonType.map) },
        },
        view.BuildTime(),
        new SceneObject("Message", new Box(680)) { new Column { Align = Anchor.Top }, Kit.Paragraph(view.message) },
        (view.enroll = Kit.Button("green", new("coop_event_enroll_button"), view.enrollButton, 320)),
    };

    public override void SetData()
    {
        base.SetData();
        UpdateView(_coopManager.coopState);
    }

    public void UpdateView(CoopState state)
    {
        enroll.Active = _player.iAmTribeAuthority && state == CoopState.NotEnrolled;
        // Ends the lock that a click on the button sets, so a failed request can be repeated.
        enrollButton.Interactable = true;
        time.Active = state is not (CoopState.WaitingForNextCoopEvent or CoopState.WaitingForStart);
        // The guarded case must come first, because the plain NotEnrolled case would also match
        // for the creator and elders. Other states, such as DuringTheEvent, give null, which hides
        // the message.
        var text = state switch
        {
            CoopState.NotEnrolled when _player.iAmTribeAuthority => "coop_event_enrolment_message_for_owners",
            CoopState.NotEnrolled => "coop_event_enrolment_message_for_members",
            CoopState.WaitingForStart => "coop_event_WaitingForStart_message",
            CoopState.WaitingForNextCoopEvent => "coop_event_WaitingForNextCoop_message",
            _ => null,
        };
        message.SceneObject.Active = text != null;
        if (text != null)
            message.SetText(true, text);
    }

    protected override void OnStarted()
    {
        enrollButton.Clicked += EnrollButton_OnClick;
        _coopManager.OnCoopStateChange += CoopManager_OnCoopStateChange;
    }

    /// <summary>
    /// The manager may already be gone at this point, and then there is nothing to unsubscribe
    /// from.
    /// </summary>
    protected override void OnDestroyed() => CoopManager.instance?.OnCoopStateChange -= CoopManager_OnCoopStateChange;

    void CoopManager_OnCoopStateChange(CoopState state)
    {
        UpdateView(state);
        // The remaining time depends on the state, so the countdown has to start anew.
        if (IsActive)
            SetCounter();
    }

    void EnrollButton_OnClick()
    {
        // Prevents a second request while the first is running.
        enrollButton.Interactable = false;
        CoopEnrollController.SendCoopEnrollRequest(isEnrolled =>
        {
            if (isEnrolled)
                LogManager.Alert("coop_event_enrolled_successfully_alert");
            // The answer can arrive after the view was destroyed. The alert above still appears
            // then, but the view's objects must not be touched.
            if (!IsDestroyed)
                UpdateView(_coopManager.coopState);
        });
    }
}
