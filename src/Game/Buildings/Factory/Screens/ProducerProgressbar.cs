namespace Pellorin.Buildings;

/// <summary>
/// The part of a factory's screen that shows the item in production, its remaining time, and a button that finishes the item for gems.
/// </summary>
public sealed class ProducerProgressbar : DravelObject
{
    readonly CustomSlider slider = new() { format = CustomSlider.labelFormat.Time, reverseMode = true };
    readonly Picture productImage = new() { PreservesAspect = true };
    readonly SkipButton finishButton = new();
    readonly TextLocalization hint = new();
    readonly SceneObject sliderView, finishView, hintView, wheel;
    Factory2? factory;

    public ProducerProgressbar()
    {
        sliderView = Kit.Bar(slider, 176);
        hintView = Kit.Line(hint, 18, 60, anchor: Anchor.Center);
        wheel = new("Wheel", Box.Fill(-4)) { new Picture(Kit.Sprite("shine")) { Color = Color.White.WithAlpha(0.7f) } };
        finishView = finishButton.Build(150);
        finishView.Add(Kit.TouchMargin(4));
        finishButton.Clicked += FinishProduction;
    }

    /// <summary>
    /// Whether the button that finishes the item was clicked once and now waits for a second click, which confirms the price.
    /// </summary>
    public bool buttonActivation
    {
        get => finishButton.buttonActivation;
        set => finishButton.buttonActivation = value;
    }

    public SceneObject Build() => new("Producer", new Box(270, 158))
    {
        this,
        new Row { Spacing = 12, Align = Anchor.Center },
        new SceneObject("Item", new Box(84, 84)) { Kit.Picture("slot"), wheel, new SceneObject("Picture", Box.Fill(7)) { productImage } },
        new SceneObject("Work", Box.Fill()) { new Column { Spacing = 8, Align = Anchor.Center }, sliderView, finishView, hintView },
    };

    /// <summary>Shows the item that the given factory is producing, or that the factory is idle.</summary>
    public void Init(Factory2 factory)
    {
        buttonActivation = false;
        this.factory = factory;
        var running = factory.producer;
        var isCounting = running?.remainingTime > 0;
        productImage.SceneObject.Active = running != null;
        sliderView.Active = running != null;
        finishView.Active = slider.label!.SceneObject.Active = isCounting;
        hintView.Active = !isCounting;
        Work(isCounting);
        if (running == null)
        {
            hint.SetText(true, "factory_idle");
            return;
        }
        productImage.Sprite = Kit.Sprite(running.type.ToString());
        if (isCounting)
        {
            Tick(running);
            running.TimeChange += Tick;
        }
        else
        {
            slider.value = slider.Max = running.productionTime;
            hint.SetText(true, "factory_storage_full", _localization.GetString(factory.typeString));
        }
    }

    public void Close(Factory2 factory)
    {
        factory.producer?.TimeChange -= Tick;
        buttonActivation = false;
    }

    public void FinishProduction()
    {
        if (factory?.producer is not { remainingTime: > 0 } running)
            return;
        var price = running.GetGemForFinish();
        // The first press only asks the player to confirm the price, so the player can still collect something before paying.
        if (price > 0 && !buttonActivation && !factory.storage.Exists(slot => slot.state == FactorySlot.State.free))
            LogManager.Alert("factory_free_storage_not_found");
        if (!finishButton.Pay(price, Player.ResourceUpdateEvent.ProducerSkipWithGem))
            return;
        running.TimeChange -= Tick;
        factory.FinishProduction(sendEvent: true);
        buttonActivation = false;
    }

    void Work(bool isRunning)
    {
        wheel.Active = isRunning;
        App.Tweens.Stop(wheel);
        if (isRunning)
            App.Tweens.Rotate(wheel, 360, 8, Ease.Linear, loop: Loop.Restart);
    }

    void Tick(Producer sender)
    {
        // The factory handles this event first, so it may already have started the next item, which raises its own events.
        if (sender != factory?.producer)
            return;
        if (sender.remainingTime <= 0)
        {
            sender.TimeChange -= Tick;
            buttonActivation = false;
            return;
        }
        (slider.Max, slider.value) = (sender.productionTime, sender.elapsedTime);
        slider.OnValueChanged(slider.value);
        finishButton.Show(sender.GetGemForFinish());
    }
}
