using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.Hud;

/// <summary>Leads into the league for which one registers by phone.</summary>
public sealed class VandrelIndicator : Indicator
{
    public override SceneObject Build(string icon, float width)
    {
        var view = base.Build(icon, width);
        indicatorText.SceneObject.Add(new TextLocalization("rankings_vandrel_free"));
        view.Add(new Button(Register));
        return view;
    }

    static void Register() => _popupManager.Add(
        !string.IsNullOrEmpty(_player.currentEventName) ? vandrelafterregistration
        : UserPrefs.HasKey(UserPrefs.prefKey.vandrelregisterphone) ? vandrelcompleteregistration
        : vandrelregisterphone);
}
