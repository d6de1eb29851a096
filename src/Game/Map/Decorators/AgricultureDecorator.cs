using Pellorin.Buildings;
using Pellorin.Players;

namespace Pellorin.Map;

/// <summary>Shows a field, and what is ripe there.</summary>
public sealed class AgricultureDecorator : FactoryDecorator
{
    protected override void ResetAnimation()
    {
        base.ResetAnimation();
        if (owner is Factory2 { workingState: FactoryProduct.State.ready, data.StorageLine: var storage })
            ChangeSkin(((Resource.Type)storage.Find(place => place.Status == (int)FactoryProduct.State.storageReady)!.Product).ToString());
    }
}
