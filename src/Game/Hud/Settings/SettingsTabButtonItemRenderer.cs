using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Ui;

namespace Pellorin.Hud;

/// <summary>A tab of the settings.</summary>
public sealed class SettingsTabButtonItemRenderer : BaseTabButtonItemRenderer
{
    public static SceneObject Build() =>
        ScreenFrame.Tab(new SettingsTabButtonItemRenderer { icon = new() { PreservesAspect = true } });

    public override void SetData(object data)
    {
        base.SetData(data);
        var tab = (SettingsScreen.Tabs)data;
        title.SetText(true, "settings_" + tab);
        icon!.Sprite = ResourceManager.GetSprite(tab == SettingsScreen.Tabs.contact_us ? "Button_09" : "Button_33", ResourceManager.AtlasName.gui);
    }
}
