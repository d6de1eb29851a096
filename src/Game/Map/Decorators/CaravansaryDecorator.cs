namespace Pellorin.Map;

/// <summary>Displays the caravansary, the building from which the player sends caravans.</summary>
/// <remarks>It looks different while the offer that doubles what caravans bring back is active.</remarks>
public sealed class CaravansaryDecorator : BodyDecorator
{
    protected override void OnStarted()
    {
        if (!HasBody)
            return;
        base.OnStarted();
        ((Caravansary)owner).BoostUpdated += Caravansary_BoostUpdated;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ((Caravansary)owner).BoostUpdated -= Caravansary_BoostUpdated;
    }

    protected override void UpdateSkelSkinWithLevel()
    {
        base.UpdateSkelSkinWithLevel();
        if (owner is Caravansary { boostEnabled: true } boosted)
            ChangeSkin((boosted.GetVariable("boostIsPermanent").AsInt == 1 ? "perma-boost" : "temp-boost")
                + (IsOnPlatform ? "-shadow" : ""));
        else if (skeletonAnimation?.Skeleton?.Skin.Contains("-boost") == true)
            ChangeSkin(Engine.SkeletonData.DefaultSkin);
    }

    void Caravansary_BoostUpdated(object? sender, EventArgs args) => UpdateSkelSkinWithLevel();
}
