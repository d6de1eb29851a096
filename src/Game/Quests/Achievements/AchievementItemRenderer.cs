/*
 * Builds a list row for an achievement and handles the collection of its reward. Build creates the
 * row and its parts, and SetData then fills them from an AchievementData and shows the progress
 * bar, the collect button or the cup. A click on the button reports the collection, saves it,
 * raises the local count and calls SetData again, so the row moves on to its next state. The
 * achievement kept between these calls also tells SetData whether to animate a star.
 */
namespace Pellorin.Quests;

/// <summary>A row in the list of achievements, with the reward that the player can earn or collect next.</summary>
public sealed class AchievementItemRenderer : BaseItemRenderer
{
    public const float Height = 172;

    readonly Picture icon = new() { PreservesAspect = true };
    readonly TextLocalization headerText = new(), messageText = new();
    readonly AchievementStars stars = new();
    readonly Button collectButton = new() { AllowsQuickClicks = true };
    readonly ListUI rewardList = new(RewardItemRenderer.Build);
    readonly CustomSlider progressbar = new() { format = CustomSlider.labelFormat.Ratio };
    /// <summary>
    /// Assigned in Build, so a row created in another way would fail in SetData.
    /// </summary>
    SceneObject message = null!, bar = null!, button = null!, rewards = null!, achievementCompletedImage = null!;

    AchievementData? achievementData;
    /// <summary>
    /// Set together with achievementData. Names the step on display, whose rewards the next click
    /// pays out.
    /// </summary>
    string subAchievementKey = "";

    public static SceneObject Build()
    {
        var row = new AchievementItemRenderer();
        return Kit.RowCard(row,
            new("Icon", new Box(96, 96)) { row.icon },
            new("Texts", Box.Fill())
            {
                new Column { Spacing = 2, Align = Anchor.Left },
                Kit.Line(row.headerText, 23, 32),
                (row.message = Kit.Line(row.messageText, 18, 46, 0.75f)),
                AchievementStars.Build(row.stars),
            },
            new("Gain", new Box(210))
            {
                new Column { Spacing = 10, Align = Anchor.Center },
                (row.rewards = RewardItemRenderer.BuildList(row.rewardList)),
                (row.bar = Kit.Bar(row.progressbar, 200)),
                (row.button = Kit.Button("green", new("achievement_collect_button"), row.collectButton, 200)),
                (row.achievementCompletedImage = Kit.Icon("cup", 88)),
            });
    }

    /// <param name="data">An <see cref="AchievementData"/>.</param>
    public override void SetData(object data)
    {
        // The row already holds an achievement when SetData runs again after a collection, but not
        // on the first fill. This must be read before the field is overwritten below.
        var earned = achievementData != null;
        var achievement = (AchievementData)data;
        if (achievement.collectableCurrentKey is not { Length: > 0 } key)
            throw new InvalidOperationException(" Collectable achivement not found. ");
        (achievementData, subAchievementKey) = (achievement, key);
        var step = achievement.SubAchievements[key];
        headerText.SetText(true, key + "_header", []);
        messageText.SetText(true, key + "_message", []);
        icon.Sprite = Kit.Sprite(achievement.icon);

        var (count, isReached) = (achievement.SubAchievements.Count, achievement.progress >= step.stepCount);
        // Reaching the last step is not enough: with four steps, the cup appears once the fourth
        // reward is collected. Until then a reached step shows the button, and an unreached one
        // the bar.
        var isCompleted = isReached && achievement.collectedRewards >= count;
        (progressbar.Max, progressbar.value) = (step.stepCount, Math.Min(achievement.progress, step.stepCount));
        progressbar.OnValueChanged(progressbar.value);
        bar.Active = !isReached;
        button.Active = isReached && !isCompleted;
        message.Active = rewards.Active = !isCompleted;
        achievementCompletedImage.Active = isCompleted;
        // After the second collection, for example, two stars are full and the second one spins.
        stars.Show(count, achievement.collectedRewards, isNew: earned);
        rewardList.data = [.. step.rewards ?? []];
        PunchButton();
    }

    protected override Task OnCreated()
    {
        collectButton.Clicked += CollectButtonPushed;
        return base.OnCreated();
    }

    /// <summary>Forgets the achievement when the row is removed from the list.</summary>
    /// <remarks>Otherwise the row would play the animation for a collected reward when it displays another achievement.</remarks>
    protected override void OnDestroyed()
    {
        // Ends the loop of PunchButton, which would otherwise restart itself on a removed button.
        App.Tweens.Stop(button);
        achievementData = null;
    }

    /// <summary>
    /// Repeats through onEnd for as long as the button is active. Stopping first keeps a second
    /// call from running two loops, and the scale is reset in case a punch was cut short.
    /// </summary>
    void PunchButton()
    {
        App.Tweens.Stop(button);
        button.Transform.LocalScale = Vector3.One;
        if (button.Active)
            App.Tweens.PunchScale(button, new(0.1f, 0.1f, 0), 1, delay: 2, onEnd: PunchButton);
    }

    public void CollectButtonPushed()
    {
        var data = achievementData!;
        _scriptEngine.FireEvent(new("achievement", null, "OnAchievementRewardCollect", ("type", subAchievementKey)));
        // The phase counts from 1 and is taken before collectedRewards rises, so the first reward
        // is sent as phase 1.
        var (type, phase) = (data.type.ToString(), data.collectedRewards + 1);
        _networkManager.Tell("OnAchievementRewardCollect", ("type", type), ("phase", phase));
        AnalyticController.Instance.LogEvent("AchievementRewardCollect", new() { ["type"] = type, ["phase"] = phase.ToString() });
        foreach (var reward in data.SubAchievements[subAchievementKey].rewards ?? [])
            GUIAnimator.AchieveOneByOne(reward, rewards.Transform.Position, 1.5f);
        _soundManager.Play("Collect-achievement-reward", Core.ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false,
            normalize: true);

        // AchievementLoader reads the count back under this type name in the next session. With
        // nothing stored yet, the count starts at 1.
        var name = data.type.ToString();
        _profileKeyValueManager.SetAchievementState(name,
            _profileKeyValueManager.AchievementExists(name) ? _profileKeyValueManager.GetAchievementState(name) + 1 : 1);
        data.collectedRewards = Math.Min(data.collectedRewards + 1, data.SubAchievements.Count);
        // Listeners get the data with the new count. SetData comes last because it replaces the
        // step key that the rewards above were looked up with.
        AchievementLoader.instance!.achievementSetter!.FireAchievementUpdateEvent(data);
        SetData(data);
    }
}
