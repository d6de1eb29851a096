namespace Pellorin.Map;

/// <summary>Displays the caravansary, from where the player sends caravans. It looks different while caravans bring double loads.</summary>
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
