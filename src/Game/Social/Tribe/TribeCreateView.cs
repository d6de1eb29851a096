using System.Net;

namespace Pellorin.Social;

/// <summary>The tab in which the player founds a tribe.</summary>
public sealed class TribeCreateView : TribeBaseView
{
    const int MaxNameLength = 20;

    readonly TextInput nameInput = Kit.NameInput(), descriptionInput = Kit.MessageInput(120);
    readonly TextLocalization guideMessage = new();
    readonly Button creatButton = new();
    readonly ListUI costListUI = new(RequirementItemRenderer.Build);
    Requirements requirements = [];

    public override Type type => Type.create;

    public static SceneObject Build(TribeCreateView view) => new("CreateTab", Box.Fill())
    {
        view,
        new Column { Spacing = 16 },
        Kit.Field(new("field_city_name"), view.nameInput),
        Kit.Field(new("tribe_description_field"), view.descriptionInput),
        Kit.Error(view.guideMessage, view.nameInput, view.descriptionInput),
        new SceneObject("Cost", Box.Top(RequirementItemRenderer.Height)) { RequirementItemRenderer.CreateGrid(), view.costListUI },
        PopupFrame.Buttons(Kit.Button("green", new("tribe_create_button"), view.creatButton, 280)),
    };

    public override void SetData(object? data)
    {
        guideMessage.SetText(false, "");
        requirements = new(_scriptEngine.GetVariable("@creationCost", new("tribe")).AsMap!);
        costListUI.data = [.. requirements];
    }

    protected override void OnStarted() => creatButton.Clicked += OnCreateButtonClick;

    void OnCreateButtonClick()
    {
        var (name, description) = (nameInput.Text, descriptionInput.Text);
        guideMessage.SetText(true, string.IsNullOrWhiteSpace(name) ? "tribe_screen_create_empty_name_field_alert"
            : name.EnumerateRunes().Count() > MaxNameLength ? "name_too_long"
            : string.IsNullOrWhiteSpace(description) ? "tribe_screen_create_empty_description_field_alert" : "");
        if (guideMessage.localizationKey != "")
            return;
        var popup = (ConfirmRequirementsPopup)_popupManager.Add(PopupManager.PopupType.confirmRequirements, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["title"] = "tribe_create_confirmation_popup_title",
            ["message"] = "tribe_create_confirmation_popup_message",
            ["buttonText"] = "tribe_create_confirmation_popup_button_text",
            ["requirements"] = requirements,
        });
        popup.OnAccept += (_, args) => RequestTribeCreation(name, description, (int)args.data!,
            popup.bought.Where(item => item.product.type == Resource.Type.money).Sum(item => item.count));
    }

    /// <summary>
    /// Asks the server to found a tribe with the given name and description. If the server refuses, the player gets the paid gems back and
    /// loses the coins that were bought with them.
    /// </summary>
    /// <param name="gemCount">The number of gems that the player has paid for missing resources.</param>
    public void RequestTribeCreation(string name, string description, int gemCount, int coins = 0)
    {
        creatButton.Interactable = false;
        SocialRequest.Post(AppConfig.DEF_CREATE_TRIBE_URL,
            UntilSessionEnds(result => RequestTribeCreation_Callback(result, gemCount, coins)),
            (AppConfig.DEF_NAME, name), (AppConfig.DEF_DESCRIPTION, description),
            (AppConfig.DEF_STATUS, ((int)Tribe.TribeStatus.CLOSE).ToString()),
            (AppConfig.DEF_CONSUMED_GEM, gemCount.ToString()), (AppConfig.DEF_CURRENT_GEM, _player.pearl.ToString()));
    }

    /// <summary>
    /// Processes the server's response to the request to found a tribe, and takes the price from the player if the tribe was founded.
    /// </summary>
    /// <remarks>
    /// If the game rules refuse the payment, the tribe exists anyway. If the server has not founded the tribe, the player gets the paid
    /// gems back.
    /// </remarks>
    void RequestTribeCreation_Callback(NetworkResult result, int gemCount, int coins)
    {
        creatButton.Interactable = true;
        if (result.response is HttpStatusCode.Conflict or HttpStatusCode.NotAcceptable)
            guideMessage.SetText(true,
                result.response == HttpStatusCode.Conflict ? "tribe_screen_create_repetitive_name_field_alert" : "name_too_long");
        if (result.response != HttpStatusCode.OK)
        {
            GiveBack(gemCount, coins);
            return;
        }
        if (ThriftCodec.TryRead<TribeData>(result.data) is not { } founded)
            return;
        var creation = new Scripting.ExecutionContext("tribe", null, "OnCreate");
        if (!_scriptEngine.FireCheck(creation) || !_scriptEngine.FireEvent(creation))
            Qeltlogger.LogError("Script check did not pass for tribe creation. Tribe was created but required resources could not be reduced.");
        foreach (var type in requirements.Select(requirement => requirement.product.type))
            _player.UpdateGUI(type);
        _player.tribe!.Take(founded);
        AnalyticController.Instance.LogEvent("CreateTribe");
        _navigator.Push(Navigator.ScreenType.tribe);
    }

    /// <summary>Gives the player the paid gems back, and removes the coins that the player has bought with them.</summary>
    /// <remarks>Called when the server has refused to found a tribe. The server has recorded neither the payment nor the coins.</remarks>
    static void GiveBack(int gemCount, int coins)
    {
        const Player.ResourceUpdateEvent Reason = Player.ResourceUpdateEvent.BuyRequirements;
        coins = Math.Min(coins, _player.money); // The player may have spent some of the coins since then.
        _player.AddPearl(gemCount, Reason, "");
        _player.AddMoney(-coins, Reason, "");
        _player.UpdateGemGUI(true);
        _player.UpdateMoneyGUI(true);
        AchievementLoader.instance?.achievementSetter?.TakeBackIncome(coins);
    }
}
