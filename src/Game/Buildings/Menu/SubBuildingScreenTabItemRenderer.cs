namespace Pellorin.Buildings;

/// <summary>The button of a tab within a category of the build menu.</summary>
public sealed class SubBuildingScreenTabItemRenderer : BaseTabButtonItemRenderer
{
    /// <summary>The color that turns a white icon yellow, to mark a tab with new contents.</summary>
    static readonly Color newColor = new(1, 1, 0);

    public static SceneObject Build() => ScreenFrame.Tab(new SubBuildingScreenTabItemRenderer());

    public override void SetData(object data)
    {
        var tab = (SubBuildingMenuTabData)data;
        base.SetData(data);
        Show($"cate_{tab.subMenuIndex_Aka_Type}_{tab.tabIndex}", $"Icon_Decoration_0{tab.tabIndex}");
        if (tab.tabIndex == MenuSubView.TokenTab && UserPrefs.GetInt(UserPrefs.prefKey.new_badge_token_building, 0) == 1)
            icon.Color = newColor;
    }

    public override void StateChanged(States newState, States oldState)
    {
        icon.Color = Color.White;
        base.StateChanged(newState, oldState);
    }
}
