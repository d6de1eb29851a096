using static Pellorin.Social.CoopManager;

namespace Pellorin.Social;

/// <summary>Shows the result of the ship race, and lets the player choose a reward if the tribe has won a chest.</summary>
/// <remarks>A bar fills up to the tribe's score. Then the best chest that the tribe has earned opens.</remarks>
public sealed class CoopRewardPopup : BasePopup
{
    /// <summary>The number of seconds in which the progress bar grows by one point of the tribe's score.</summary>
    const float progressFillTimeLength = 0.002f;

    /// <summary>The building materials, which are counted to check whether a reward fits into the warehouse.</summary>
    /// <remarks>The check ignores all other items of the reward.</remarks>
    static readonly Resource.Type[] rareItems =
    [
        Resource.Type.axe, Resource.Type.box, Resource.Type.brick, Resource.Type.pin, Resource.Type.rope, Resource.Type.trowel,
        Resource.Type.hammer,
    ];

    readonly CoopRewardProgressbar progressbar = new();
    readonly Picture bigChest = new() { PreservesAspect = true };
    readonly CanvasGroup collectMessage = new(), noRewardGraphics = new();
    readonly ListUI rewardButtonList = new(CoopRewardButtonItemRenderer.Build);
    SceneObject waitObjects = null!, readyToCollectObjects = null!, noTribeMessage = null!, chest = null!, message = null!;
    CoopState state;

    static Coop Race => _coopManager.coop;

    public static SceneObject Build()
    {
        var popup = new CoopRewardPopup();
        var view = PopupFrame.Build(popup, new("coop_reward_title"),
            popup.noTribeMessage = Kit.Paragraph(new("coop_reward_no_tribe_message")),
            popup.waitObjects = new("Wait", Box.Top())
            {
                new Column { Spacing = 20, Align = Anchor.Top }, Kit.Icon("waiting", 110),
                Kit.Paragraph(new("coop_reward_waiting_message")),
            },
            popup.readyToCollectObjects = new("Score", Box.Top(100)) { CoopRewardProgressbar.Build(popup.progressbar) },
            popup.chest = new("Chest", Box.Top(CoopRewardButtonItemRenderer.Height))
            {
                new Row { Spacing = 14, Align = Anchor.Center },
                new SceneObject("Picture", new Box(140, 140)) { popup.bigChest },
                new SceneObject("Options", Box.Fill())
                {
                    new Grid(CoopRewardButtonItemRenderer.Width, CoopRewardButtonItemRenderer.Height)
                    {
                        Rows = 1, Spacing = new(10), Align = Anchor.Left,
                    },
                    popup.rewardButtonList,
                },
            },
            popup.message = new("Message", Box.Top())
            {
                popup.collectMessage, new Column(), Kit.Paragraph(new("coop_reward_choose_message")),
            },
            new("NoReward", Box.Top())
            {
                popup.noRewardGraphics,
                new Column { Spacing = 22, Align = Anchor.Top },
                Kit.Paragraph(new("coop_reward_no_reward_message")),
                Kit.Button("green", new("ok_button"), new(popup.NoRewardOkButton_Click)),
            });
        return view;
    }

    public override void Open(object? data)
    {
        base.Open(data);
        ResetView();
        SetView();
    }

    protected override Task OnCreated()
    {
        state = _coopManager.coopState;
        _coopManager.OnCoopStateChange += CoopManager_OnCoopStateChangeHandler;
        rewardButtonList.OnItemClicked += ButtonList_OnItemClicked;
        return base.OnCreated();
    }

    protected override void OnDestroyed() => CoopManager.instance?.OnCoopStateChange -= CoopManager_OnCoopStateChangeHandler;

    /// <summary>Updates the open popup when the player's state in the ship race has changed.</summary>
    /// <remarks>A closed popup must not play sounds. It reads the state when it opens.</remarks>
    void CoopManager_OnCoopStateChangeHandler(CoopState newState)
    {
        state = newState;
        if (!IsActive || isClosing)
            return;
        SetView();
        if (!_coopManager.InRewardStates() && !noTribeMessage.Active)
            Close(); // There is no result left to show or to wait for.
    }

    void ResetView()
    {
        state = _coopManager.coopState;
        App.Tweens.Stop(SceneObject);
        progressbar.InvalidData(); // The rules may define other chests for each race.
        progressbar.SetData(new CoopRewardProgressbarData(0, Race.maxScore(), Race.GetRewardCheckpoints()));
        SetScale(progressbar.chestImage, 1);
        SetScale(bigChest, 0);
        (collectMessage.Alpha, noRewardGraphics.Alpha) = (0, 0);
        rewardButtonList.Invalidate(clearData: false);
    }

    void SetView()
    {
        var needsTribe = Race.version == 1 && !_player.hasTribe;
        noTribeMessage.Active = needsTribe;
        waitObjects.Active = !needsTribe && state == CoopState.WaitingForCollectReward;
        readyToCollectObjects.Active = !needsTribe && state == CoopState.CollectReward;
        chest.Active = message.Active = readyToCollectObjects.Active && _coopManager.GetChestObtained(Race.coopPoint);
        noRewardGraphics.SceneObject.Active = false;
        if (readyToCollectObjects.Active)
            FillProgressbar();
    }

    void FillProgressbar() => Animate(Race.coopPoint, progressFillTimeLength * Race.coopPoint, Ease.InSine,
        value => progressbar.SetData((int)value), HideProgressbarChest);

    void HideProgressbarChest() => Animate(1, 0.8f, Ease.InBack, value => SetScale(progressbar.chestImage, 1 - value), PopMiddleChest);

    void PopMiddleChest()
    {
        if (_coopManager.GetChestObtained(Race.coopPoint))
        {
            bigChest.Sprite = progressbar.chestImage.Sprite;
            Animate(1, 0.8f, Ease.OutBack, value => SetScale(bigChest, value), ShowRewardOptions);
            return;
        }
        noRewardGraphics.SceneObject.Active = true;
        _soundManager.Play("no-reward-state", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
        Animate(1, 1.5f, Ease.OutSine, value => noRewardGraphics.Alpha = value, null);
    }

    void ShowRewardOptions()
    {
        rewardButtonList.data = [.. Race.GetCoopReward(Race.coopPoint)];
        // Otherwise, a player who is still clicking to open the chest faster could choose a reward before seeing it.
        App.Ui.IgnoreLatePresses(1);
        Animate(1, 1.5f, Ease.OutSine, value => collectMessage.Alpha = value, null);
    }

    void Animate(float to, float seconds, Ease ease, Action<float> step, Action? onEnd) =>
        App.Tweens.Value(SceneObject, 0, to, step, seconds, ease, onEnd: onEnd);

    static void SetScale(Picture picture, float scale) => picture.Transform.LocalScale = new(scale, scale, 1);

    void ButtonList_OnItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        if (isClosing || state != CoopState.CollectReward || args.selectedItem is not CoopRewardButtonItemRenderer row)
            return;
        var option = row.GetRequirement();
        if (option.Exists(item => item.product.type is not (Resource.Type.gem or Resource.Type.money))
            && GUIUtils.IsStorageOverFlow(option.Where(item => rareItems.Contains(item.product.type)).Sum(item => item.count)))
        {
            GUIUtils.ShowStorageOverFlowAlert();
            return;
        }
        foreach (var item in option)
        {
            _player.AddResource(item, Player.ResourceUpdateEvent.RewardCollect, "coop");
            GUIAnimator.AchieveOneByOne(item, row.Transform.Position, 1.5f);
        }
        Close();
        Collect(row.index);
    }

    /// <summary>
    /// Reports to the server that the player has seen the result of the ship race, in which the tribe has earned no chest.
    /// </summary>
    /// <remarks>Until then, the result appears again.</remarks>
    void NoRewardOkButton_Click()
    {
        if (isClosing)
            return;
        Close();
        Collect(0);
    }

    void Collect(int option)
    {
        SendCollectApi(option.ToString());
        _coopManager.SetStateAfterRewardCollect();
    }

    static void SendCollectApi(string index) => SendRequestWrapper.Send(_appController.baseURL + AppConfig.DEF_COLLECT_REWARD,
        Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["chosenRewardType"] = index }), Collect_Callback, Request.RequestType.POST,
        reloadOnServerFailure: true);

    static void Collect_Callback(NetworkResult result)
    {
        if (result.status == NetworkResult.NetworkResultStatus.Ok)
        {
            AnalyticController.Instance.LogEvent("CollectCoopReward");
            return;
        }
        Qeltlogger.LogWarning("Could not collect coop reward.");
        if (result.status == NetworkResult.NetworkResultStatus.LogicalError)
            // The server has not given the reward and still offers the chest. Reloading removes the reward, which exists only in this
            // client.
            NetworkManager.ShowReloadPopup();
    }
}
