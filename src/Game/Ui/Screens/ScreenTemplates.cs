using Pellorin.Core;
using static Pellorin.Ui.Navigator;

namespace Pellorin.Ui;

/// <summary>What each kind of screen is built from.</summary>
static class ScreenTemplates
{
    public static void Register()
    {
    }

    internal static void Add(ScreenType type, Func<Engine.SceneObject> build) => Templates.Add(type + "_Screen", build);
}
