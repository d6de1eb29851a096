namespace Pellorin.Trade;

/// <summary>A wagon on the caravansary's screen, with the goods that it requests or the reward that it has brought.</summary>
/// <remarks>The row itself gives the reward to the player, so there must be only one row for each wagon.</remarks>
public sealed class PortOrderItemRenderer : BaseItemRenderer
{
    /// <summary>The width of a wagon on the caravansary's screen, in design units.</summary>
    /// <remarks>Four wagons fit side by side even in an upright window.</remarks>
    public const float Width = 146;

    /// <summary>The height of a wagon on the caravansary's screen, in design units.</summary>
    public const float Height = 150;

    static readonly string[] keys =
    [
        "point_order_caravansary_first", "point_order_caravansary_second", "point_order_caravansary_third",
        "point_order_caravansary_fourth",
    ];

    readonly Picture requestedProductImage = new() { PreservesAspect = true }, rewardProductImage = new() { PreservesAspect = true };
    readonly Label requestedCountText = Kit.Caption(24), rewardCountText = Kit.Caption(24), boostLocalization = Kit.Caption(20);
    readonly SceneObject requested, reward, doneImage, boostImage;
    readonly Picture cartImage = new(Kit.Sprite("wagon")) { PreservesAspect = true };

    /// <summary>The golden background of a wagon that has brought a reward.</summary>
    /// <remarks>Without it, the reward would look like goods that the wagon requests.</remarks>
    readonly SceneObject rewardCard = new("RewardCard", Box.Fill(new(2, 0, 2, 0))) { Kit.Picture("card-golden") };

    /// <summary>Stars that twinkle around the reward that a wagon has brought.</summary>
    /// <remarks>They start after a random time. Otherwise, all wagons would twinkle in the same way at the same time.</remarks>
    readonly ParticleGraphic rewardStars = new()
    {
        Particles = new()
        {
            Sprite = Kit.Sprite("twinkle"), Loops = true, Delay = Random.Shared.NextSingle(), Rate = 3, Lifetime = 1.2f,
            Area = new(Width - 20, Height - 30), Speed = 10, Size = 26, Colors = [Color.Clear, Color.White, Color.Clear],
        },
    };

    /// <summary>The flag that rises on a wagon when it is loaded.</summary>
    readonly SkeletonGraphic deliveredSkeleton = new()
    {
        Data = ResourceManager.GetSkeleton("wagonFlag", ResourceManager.SkeletonType.overlay), CatchesTouches = false,
    };

    /// <summary>A mark that shows whether the player has enough of the goods that the wagon requests.</summary>
    /// <remarks>The color of the amount says the same, but not every player can tell the colors apart.</remarks>
    readonly Picture enoughMark = new();

    readonly PortOrderItemRendererTrainingListener training = new();
    readonly HeldItemTooltipTrigger explanation = new();
    PortOrder? orderData;

    PortOrderItemRenderer()
    {
        requested = Load("Requested", requestedProductImage, requestedCountText);
        requestedCountText.Outline = new(3, Kit.Paper); // A dark outline would make the green and red digits hard to read.
        requestedCountText.SceneObject.Add(new SceneObject("Enough", Box.At(12, 0, 26, 26, Anchor.Right)) { enoughMark });
        reward = Load("Reward", rewardProductImage, rewardCountText);
        doneImage = new("Done", Box.At(-14, -8, 48, 48, Anchor.TopRight)) { Kit.Picture("Button_66") };
        boostImage = new("Boost", Box.At(10, -6, 46, 46, Anchor.TopLeft))
        {
            Kit.Picture("badge"), new SceneObject("Number", Box.Fill(4)) { boostLocalization },
        };
        deliveredSkeleton.State?.Set(0, "idle", loop: true);
    }

    /// <summary>The factor by which a boost has multiplied what the caravan brings back, or 1 if there was no boost.</summary>
    int boostMultiplier => Math.Max(1, orderData?.owner.baseData?.Multiplier ?? 1);

    bool boostEnabled => boostMultiplier > 1;

    public static SceneObject Build()
    {
        var row = new PortOrderItemRenderer();
        return new("Wagon", Box.Fill())
        {
            row, row.training, row.explanation, row.rewardCard,
            new SceneObject("Cart", Box.Fill(new(4, 46, 4, 0))) { row.cartImage },
            row.requested, new SceneObject("Flag", Box.At(17, -6, 56, 76, Anchor.TopLeft)) { row.deliveredSkeleton },
            row.reward, new SceneObject("Stars", Box.Fill()) { row.rewardStars }, row.doneImage, row.boostImage,
        };
    }

    public override void SetData(object data)
    {
        orderData = (PortOrder)data;
        orderData.StateChange += PortOrder_StateChangeHandler;
        _player.ResourceChange += Player_ResourceChangeHandler;
        // The flag must not cover the middle of the goods in either reading direction.
        deliveredSkeleton.Skeleton?.ScaleX = _localization.isRTL ? -1 : 1;
        SetElements();
    }

    protected override void OnDestroyed()
    {
        CancelDelays();
        orderData?.StateChange -= PortOrder_StateChangeHandler;
        Player.instance?.ResourceChange -= Player_ResourceChangeHandler;
        orderData = null;
    }

    static SceneObject Load(string name, Picture picture, Label count) => new(name, Box.At(0, 0, 92, 100, Anchor.Top))
    {
        new SceneObject("Product", Box.Fill(new(6, 0, 6, 18))) { picture },
        new SceneObject("Count", Box.Bottom(36)) { count },
    };

    void SetElements()
    {
        var wagon = orderData!;
        requested.Active = wagon.state != PortOrder.State.hasReward;
        requestedCountText.SceneObject.Active = wagon.state == PortOrder.State.loading;
        reward.Active = rewardCard.Active = rewardStars.SceneObject.Active = wagon.state == PortOrder.State.hasReward;
        ShowDone(wagon.accomplished);
        // A wagon that can be loaded has a check mark, too, so the player must see at once which wagons need nothing more.
        cartImage.Alpha = requestedProductImage.Alpha = wagon.accomplished ? 0.45f : 1;
        boostImage.Active = reward.Active && boostEnabled;

        var (wish, multiplier) = (wagon.requirement, _player.GetResourceMultiplier(wagon.requirement));
        requestedProductImage.Sprite = Kit.Sprite(wish.name);
        explanation.Item = reward.Active ? wagon.rewards.FirstOrDefault()?.product : wish.product;
        requestedCountText.Text = Kit.Times(wish.count * multiplier);
        enoughMark.Sprite = Kit.Sprite(wish.enough ? "chosen" : "lacking");
        requestedCountText.Color = GUIUtils.GetColor(wish.enough ? GUIUtils.Colors.availabledGreen : GUIUtils.Colors.unavailbledRed);
        if (wagon.rewards is [var first, ..])
        {
            rewardProductImage.Sprite = Kit.Sprite(first.name);
            rewardCountText.Text = Kit.Times(first.count / boostMultiplier * multiplier);
            boostLocalization.Text = Kit.Times(boostMultiplier);
        }
        TrainingListenerAddKey();
    }

    /// <summary>Sets the key by which the tutorial recognizes this wagon.</summary>
    /// <remarks>The row may have shown another wagon before.</remarks>
    void TrainingListenerAddKey()
    {
        training.key.Clear();
        if (orderData is { owner.position: 1, index: >= 1 and var index } && index <= keys.Length)
            training.key.Add(keys[index - 1]);
        training.SetOrder(orderData!);
        training.ShowArrowIfKeyMatch();
    }

    void Player_ResourceChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (orderData != null && args.type == orderData.requirement.product.type)
            SetElements();
    }

    void PortOrder_StateChangeHandler(PortOrder sender, PortOrder.PortOrderStateChangeArgs args)
    {
        if (sender != orderData)
            return;
        var place = Transform.Position;
        if (args is { oldState: PortOrder.State.loading, newState: PortOrder.State.loaded })
        {
            GUIAnimator.ReduceOneByOne([sender.requirement], place + new Vector3(30, -30, 0), 1);
            // The money flies in front of the experience, whose icon would cover the amount of money.
            GUIAnimator.AchieveOneByOne(Resource.Type.xp, sender.xp, place, 1.5f, 1);
            GUIAnimator.AchieveOneByOne(Resource.Type.money, sender.money, place, 1.5f, 1);
            SetElements();
            ShowDone(false);
            Delay(SetAppearAnimtion, 0.5f);
        }
        else
        {
            if (args is { oldState: PortOrder.State.hasReward, newState: PortOrder.State.loading })
                Collect(sender, place);
            SetElements();
        }
    }

    void Collect(PortOrder wagon, Vector3 place)
    {
        foreach (var brought in wagon.rewards)
            for (var i = 0; i < boostMultiplier; i++)
            {
                GUIAnimator.AchieveOneByOne(brought.product.type, brought.count / boostMultiplier, place, 1.5f, i * 0.5f);
                _soundManager.Delay(PlayOrderDoneSound, i * 0.5f); // The sounds continue even if the page closes.
            }
        wagon.owner.owner.CollectCargoRewards(wagon);
    }

    void ShowDone(bool isDone) => doneImage.Active = deliveredSkeleton.SceneObject.Active = isDone;

    void SetAppearAnimtion()
    {
        ShowDone(true);
        deliveredSkeleton.State?.Set(0, "appearing", loop: false).MixDuration = 0;
        deliveredSkeleton.State?.Queue(0, "idle", loop: true);
        doneImage.Transform.LocalScale = Vector3.Zero;
        App.Tweens.Scale(doneImage, Vector3.One, 0.4f, Ease.OutBack);
    }

    internal static void PlayOrderDoneSound() =>
        _soundManager.Play("order-done", ResourceManager.AudioType.others, 0.5f, stopOtherSounds: true, normalize: true);
}
