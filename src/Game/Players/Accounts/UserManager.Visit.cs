using System.Net;

namespace Pellorin.Players;

/// <summary>The part of the account manager that loads the cities of other players for a visit.</summary>
public sealed partial class UserManager
{
    /// <summary>Loads the city of the player with the given name, so that the user can visit it.</summary>
    public void Visit(string mapVisitName) => LoadVisit(mapVisitName).LogFailure(this);

    async Task LoadVisit(string mapVisitName)
    {
        try
        {
            var form = Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["name"] = mapVisitName });
            requestedServer = _appController.baseURL;
            var result = await SendRequestWrapper.SendAsync(requestedServer + AppConfig.DEF_VISIT_URL, form,
                Request.RequestType.POST, reloadOnServerFailure: true);
            if (IsDestroyed)
                return;
            if (result.response == HttpStatusCode.OK)
                LoadPlayerCallback(result);
            else
                MapVisitFailed();
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            if (!IsDestroyed)
                MapVisitFailed();
        }
    }

    /// <summary>Notifies the player that the other player's city cannot be shown, and then returns to the player's own city.</summary>
    public void MapVisitFailed()
    {
        SetMapVisitName("");
        AnalyticController.Instance.LogReloadEvent("MapVisitFailed");
        var popup = _popupManager.AddNotice(
            "mapvisit_player_not_available_title", "mapvisit_player_not_available_message", "mapvisit_player_not_available_button");
        popup.cancelButton?.SceneObject.Active = false;
        popup.OnAccept += (_, _) => _gameManager.Reload(newSession: false);
    }
}
