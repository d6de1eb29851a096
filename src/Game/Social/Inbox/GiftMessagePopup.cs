/*
 * Keeps a gift from the opening of the popup until it is granted. Open reads the message and the
 * rewards and fills the character, the text and the grid; the sound and the stars wait for
 * OnAddTransitionCompleted. The button and Closed both grant the gift through GiveRewards, and the
 * field rewards records whether that is still to be done: null means that nothing is left to give.
 */
namespace Pellorin.Social;

/// <summary>
/// Displays a message from a character of the game together with a gift, which the player receives when the popup closes.
/// </summary>
public sealed class GiftMessagePopup : BasePopup
{
    readonly ListUI rewardList = new(OutcomeItemRenderer.Build);
    readonly TextLocalization bodyMessage = new();
    readonly SkeletonGraphic mentorSkeleton = new() { CatchesTouches = false };
    readonly ParticleGraphic stars = new()
    {
        Particles = new()
        {
            Sprite = Kit.Sprite("star"), Burst = 36, Lifetime = 1.3f, Area = new(120, 60), Speed = 460, Gravity = 520, Size = 26,
            Colors = [Color.White, Color.White, Color.White.WithAlpha(0)],
        },
    };

    readonly UIParticleActivator particleActivator;
    InboxMessage? inboxMessageData;
    Requirements? rewards;

    /// <summary>
    /// A field initializer cannot refer to another instance field, so the activator for the stars
    /// is created here.
    /// </summary>
    GiftMessagePopup() => particleActivator = new([stars], []);

    public static SceneObject Build()
    {
        var popup = new GiftMessagePopup();
        return PopupFrame.Build(popup, new("gift_message_title"),
            new SceneObject("Mentor", new Box(220, 146))
            {
                popup.mentorSkeleton, popup.particleActivator, new SceneObject("Stars", Box.Fill(), active: false) { popup.stars },
            },
            Kit.Paragraph(popup.bodyMessage),
            new SceneObject("Gifts", Box.Top()) { RequirementItemRenderer.CreateGrid(), popup.rewardList },
            PopupFrame.Buttons(Kit.Button("green", new("collect"), new(popup.Collect))));
    }

    /// <summary>
    /// The keys "inboxMessage" and "rewards" have to match the dictionary that InboxScreen fills in
    /// BroadcastGift_CallBack.
    /// </summary>
    public override void Open(object? data)
    {
        base.Open(data);
        (inboxMessageData, rewards) = (Read<InboxMessage>("inboxMessage", null), Read<Requirements>("rewards", null));
        // If either part is missing, both are cleared, because the later steps check only one
        // field each: the transition looks at the message, GiveRewards at the rewards.
        if (inboxMessageData == null || rewards == null)
        {
            Qeltlogger.LogWarning("Gift message popup was opened without data.");
            (inboxMessageData, rewards) = (null, null);
            return;
        }
        mentorSkeleton.Data = ResourceManager.GetSkeleton(inboxMessageData.SenderName, ResourceManager.SkeletonType.overlay);
        if (inboxMessageData.SenderName == "harborman")
        {
            mentorSkeleton.State?.Set(1, "competition", loop: true);
            mentorSkeleton.State?.Queue(1, "idle", loop: true);
        }
        else
            mentorSkeleton.State?.Set(0, "idle", loop: true);
        rewardList.data = [.. rewards.Select(reward => new Outcome(reward.product, reward.count))];
        // The body can be a localization key or a finished text. An underscore in the result of
        // the lookup marks it as finished text, so a translation used here must not contain one,
        // or the player would see the key instead.
        var isVerbatim = _localization.GetString(inboxMessageData.Body).Contains('_');
        bodyMessage.SetText(!isVerbatim, isVerbatim ? inboxMessageData.Body.AsTyped() : inboxMessageData.Body);
    }

    protected internal override void OnAddTransitionCompleted()
    {
        if (inboxMessageData == null)
            return;
        // The message's Url serves as the name of a sound here. If it is empty, only the stars
        // appear.
        if (inboxMessageData.Url != "")
            _soundManager.Play(inboxMessageData.Url, ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
        particleActivator.StartParticleEmission();
    }

    /// <summary>Gives the player the gift when the popup closes, unless the player has already clicked the button for it.</summary>
    public override void Closed()
    {
        GiveRewards();
        base.Closed();
    }

    /// <summary>
    /// Grants the gift at the click, before the popup starts to close; the later call from Closed
    /// then finds nothing to give.
    /// </summary>
    void Collect()
    {
        GiveRewards();
        Close();
    }

    void GiveRewards()
    {
        var (given, place) = (rewards ?? [], rewardList.Transform.Position);
        // Cleared before the loop, so that a further call gets an empty list and cannot add the
        // gift twice.
        rewards = null;
        foreach (var (index, reward) in given.Index())
        {
            _player.AddResource(reward, Player.ResourceUpdateEvent.Gift, "");
            // Three gifts get the values 1, 1.2 and 1.4, so that their animations differ although
            // they start at the same place.
            GUIAnimator.AchieveOneByOne(reward, place, 1 + 0.2f * index);
        }
    }
}
