using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Displays a field with its crop in the current stage of growth.</summary>
public sealed class AgricultureDecorator : FactoryDecorator
{
    /// <summary>The length of a crop's last growth stage in seconds.</summary>
    /// <remarks>It applies to crops that need more time than that in total.</remarks>
    const int LastStageSeconds = 60;

    /// <summary>The growth stage that the field currently shows, from 1 to 3, or 0 if nothing is growing there.</summary>
    int latestAnimationPhase;

    protected override void ResetAnimation()
    {
        latestAnimationPhase = 0;
        if (factory is not { state: State.normal } field)
        {
            skeletonAnimation?.SetAnimation("idle", false);
            return;
        }
        Loop(field.workingState.ToString());
        if (field is { workingState: FactoryProduct.State.ready, storage: [{ product: { } ripe }, ..] })
            ChangeSkin(ripe.name);
        else if (field is { workingState: FactoryProduct.State.busy, producer: { remainingTime: > 0 } producer })
        {
            Producer_TimeChangeHandler(producer);
            producer.TimeChange += Producer_TimeChangeHandler;
        }
        else
            ChangeSkin(SkeletonData.DefaultSkin); // The default skin shows bare soil.
    }

    /// <summary>Returns the growth stage of a crop, from 1 to 3, for its elapsed and its total growing time in seconds.</summary>
    internal static int StageAt(int elapsed, int total)
    {
        var (part, first, second) = total > LastStageSeconds
            ? ((float)elapsed / (total - LastStageSeconds), 0.5f, 1f) : ((float)elapsed / total, 0.3f, 0.6f);
        return part < first ? 1 : part < second ? 2 : 3;
    }

    void Producer_TimeChangeHandler(Producer sender)
    {
        if (factory!.workingState != FactoryProduct.State.busy)
        {
            sender.TimeChange -= Producer_TimeChangeHandler;
            return;
        }
        var stage = StageAt(sender.elapsedTime, sender.productionTime);
        if (stage == latestAnimationPhase)
            return;
        latestAnimationPhase = stage;
        ChangeSkin($"{sender.name}-{stage}");
    }
}
