using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.Hud;

/// <summary>The button with which the player signs up for the sky cup, a competition for players who register a phone number.</summary>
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
