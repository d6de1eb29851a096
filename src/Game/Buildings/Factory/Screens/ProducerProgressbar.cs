using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;
using Pellorin.Ui;

namespace Pellorin.Buildings;

/// <summary>The running item of a factory with a queue, and what it costs to have it now.</summary>
public sealed class ProducerProgressbar : DravelObject
{
    readonly CustomSlider slider = new() { format = CustomSlider.labelFormat.Time, reverseMode = true };
    readonly Picture productImage = new() { PreservesAspect = true };
    readonly Button finishButton = new();
    readonly TextLocalization gemText = new(), storageFullText = new();
    readonly SceneObject gemPart, freeText = Text("skip_free"), confirmText = Text("skip_confirm");
    readonly SceneObject sliderView, finishView, storageFullView, wheel;
    readonly StateButton state;
    Factory2? factory;

    public ProducerProgressbar()
    {
        gemPart = new("Price", new Box())
        {
            new Row { Spacing = 6 },
            Kit.Icon("gem", 30),
            new SceneObject("Gems", new Box(null, 34)) { Kit.Caption(24), gemText },
        };
        confirmText.Active = false;
        state = new(confirmText);
        sliderView = Kit.Bar(slider, 176);
        storageFullView = Kit.Line(storageFullText, 18, 60, anchor: Anchor.Center);
        wheel = new("Wheel", Box.Fill(-4)) { new Picture(Kit.Sprite("shine")) { Color = Color.White.WithAlpha(0.7f) } };
        finishView = new("Finish", new Box(150, 62))
        {
            Kit.Picture("button-green"),
            finishButton,
            state,
            new SceneObject("Face", Box.Fill(new(10, 2, 10, 10))) { new Column { Align = Anchor.Center }, gemPart, freeText, confirmText },
        };
        finishButton.Clicked += FinishProduction;
    }

    /// <summary>The first tap on a price only asks for a second one.</summary>
    public bool buttonActivation
    {
        get => state.buttonActivation;
        set => state.buttonActivation = value;
    }

    public SceneObject Build() => new("Producer", new Box(270, 158))
    {
        this,
        new Row { Spacing = 12, Align = Anchor.Center },
        new SceneObject("Item", new Box(84, 84)) { Kit.Picture("slot"), wheel, new SceneObject("Picture", Box.Fill(7)) { productImage } },
        new SceneObject("Work", Box.Fill()) { new Column { Spacing = 8, Align = Anchor.Center }, sliderView, finishView, storageFullView },
    };

    /// <summary>Shows what a factory is doing now.</summary>
    public void Init(Factory2 factory)
    {
        buttonActivation = false;
        this.factory = factory;
        var running = factory.producer;
        var isCounting = running?.remainingTime > 0;
        productImage.SceneObject.Active = running != null;
        sliderView.Active = finishView.Active = isCounting;
        storageFullView.Active = running != null && !isCounting;
        Work(isCounting);
        if (running == null)
            return;
        productImage.Sprite = Kit.Sprite(running.type.ToString());
        if (isCounting)
        {
            Tick(running);
            running.TimeChange += Tick;
        }
        else
            storageFullText.SetText(true, "factory_storage_full", _localization.GetString(factory.typeString));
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
        if (price != 0 && !buttonActivation)
        {
            buttonActivation = true;
            return;
        }
        if (!_purchaseManager.TryToConsumeGem(price, Player.ResourceUpdateEvent.ProducerSkipWithGem, ""))
            return;
        running.TimeChange -= Tick;
        factory.FinishProduction(sendEvent: true);
        buttonActivation = false;
    }

    static SceneObject Text(string key) => new("Text", Box.Top(26)) { Kit.Caption(20), new TextLocalization(key) };

    void Work(bool isRunning)
    {
        wheel.Active = isRunning;
        App.Tweens.Stop(wheel);
        if (isRunning)
            App.Tweens.Rotate(wheel, 360, 8, Ease.Linear, loop: Loop.Restart);
    }

    void Tick(Producer sender)
    {
        // the factory hears the same pulse first, and may be at the next item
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
        var price = sender.GetGemForFinish();
        (freeText.Active, gemPart.Active) = (price <= 0, price > 0);
        if (price <= 0)
            buttonActivation = false;
        else
            gemText.SetText(false, _localization.GetNumbers(price, extended: false));
    }
}
