/*
 * Releasing the pointer on a row stores the row's tribe and opens the menu, and a click in the
 * menu then acts on that stored tribe. The menu's entries are found by their position in
 * buttonTypes. Viewing a profile needs a server response, which is passed on through the row's
 * click event.
 */
using System.Net;
using static Pellorin.Social.ListButtonData.Type;

namespace Pellorin.Social;

/// <summary>
/// Opens a menu beside a tribe in the search results. The player can ask to join the tribe, view its profile or report it.
/// </summary>
public sealed class TribeItemButtonListTooltipTrigger : ButtonListTooltipTrigger
{
    /// <summary>
    /// Stored when the menu opens, so a click still concerns this tribe if the row's SetData has
    /// meanwhile received another one.
    /// </summary>
    TribeData? tribeData;

    public override void OnPointerUp(PointerEvent? pointer)
    {
        tribeData = Get<TribeListItemRenderer>()?.GetData();
        if (tribeData == null)
        {
            Qeltlogger.LogError("Could not get tribe data.");
            return;
        }
        // The list outlives a single menu. Without clearing it, a second opening would hold six
        // entries instead of three.
        buttonTypes.Clear();
        if (!_player.IsEligableToSendRequesetTribeMember(tribeData.Id))
            return;
        buttonTypes.AddRange([requestTribeMembership, tribeProfileView, report]);
        SetData();
        base.OnPointerUp(pointer);
    }

    protected override void ButtonList_OnItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        base.ButtonList_OnItemClicked(sender, args);
        if (myTooltip == null || tribeData is not { } tribe)
            return;
        // The index follows the order in which OnPointerUp added the types, so 1 means
        // tribeProfileView.
        switch (buttonTypes[args.selectedIndex])
        {
            case requestTribeMembership:
                SocialRequest.AskToJoin(tribe);
                break;
            case tribeProfileView:
                SocialRequest.Post(AppConfig.DEF_TRIBE_PROFILE_VIEW, ShowTribe, (AppConfig.DEF_NAME, tribe.Name));
                break;
            case report:
                SocialRequest.Report("TribeName", tribe.Name);
                break;
        }
    }

    void ShowTribe(NetworkResult result)
    {
        if (result.response != HttpStatusCode.OK)
            Qeltlogger.LogWarning("Tribe profile view api faild " + result.response);
        else if (!IsDestroyed && Get<RecyclerEventHandler>() is { } handler)
            handler.ClickEventSender(new(handler.index, TribeBaseView.Type.tribeProfileView, result.data));
    }
}
