namespace Pellorin.Hud;

/// <summary>The button that opens one of the tabs of the settings screen.</summary>
public sealed class SettingsTabButtonItemRenderer : BaseTabButtonItemRenderer
{
    public static SceneObject Build() => ScreenFrame.Tab(new SettingsTabButtonItemRenderer());

    public override void SetData(object data)
    {
        base.SetData(data);
        var tab = (SettingsScreen.Tabs)data;
        Show("settings_" + tab, tab == SettingsScreen.Tabs.contact_us ? "Button_09" : "Button_33");
    }
}
