using Pellorin.Buildings;
using Pellorin.Core;
using Pellorin.Social;
using static Pellorin.Ui.Navigator;

namespace Pellorin.Ui;

/// <summary>What each kind of screen is built from, and what is dragged out of one.</summary>
static class ScreenTemplates
{
    public static void Register()
    {
        Add(ScreenType.tribe, TribeScreen.Build);
        Templates.Add("ProductDraggable", () => BaseProductDraggable.Build(new SingleProductDraggable()));
        Templates.Add("QueueProductDraggable", () => BaseProductDraggable.Build(new QueueProductDraggable()));
    }

    internal static void Add(ScreenType type, Func<Engine.SceneObject> build) => Templates.Add(type + "_Screen", build);
}
