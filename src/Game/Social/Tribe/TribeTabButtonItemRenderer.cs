/*
 * Gives each tab button its title and icon by looking up the tab's type, which TribeScreen
 * supplies as the button's data.
 */
namespace Pellorin.Social;

/// <summary>The button of a tab on the tribe screen.</summary>
public sealed class TribeTabButtonItemRenderer : BaseTabButtonItemRenderer
{
    static readonly Dictionary<TribeBaseView.Type, (string Title, string Icon)> looks = new()
    {
        [TribeBaseView.Type.chat] = ("tribe_chat", "Button_103"),
        [TribeBaseView.Type.profile] = ("tribe_profile", "Button_56"),
        [TribeBaseView.Type.search] = ("search_tribe", "Button_116"),
        [TribeBaseView.Type.create] = ("tribe_tab_create", "tribe-button-icon"),
        [TribeBaseView.Type.tribeProfileView] = ("tribe_profile_view", "Button_116"),
    };

    public static SceneObject Build() => ScreenFrame.Tab(new TribeTabButtonItemRenderer());

    /// <summary>
    /// The data must be a boxed TribeBaseView.Type with an entry in the table, since another type
    /// fails the cast and a missing entry throws.
    /// </summary>
    public override void SetData(object data)
    {
        base.SetData(data);
        var (text, picture) = looks[(TribeBaseView.Type)data];
        Show(text, picture);
    }
}
