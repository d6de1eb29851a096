/*
 * Holds only compile-time strings, so nothing here runs and nothing has to be initialized before
 * use. The values are a contract with the server: renaming a constant changes only the client's
 * source, whereas changing its text changes what is sent and needs the same change on the server.
 * Code that builds a request takes a path from the first group and labels the data with keys from
 * the second. The compiler copies constants into the code that uses them, so an assembly that
 * refers to them must be rebuilt after a change. The same class also carries settings that change
 * at run time, such as the batch and timeout values that SessionScripts copies from the game
 * rules.
 */
namespace Pellorin.Core;

/// <summary>
/// The configuration of the game. This part of the class contains the names of requests and parameters that the client and the server use.
/// </summary>
partial class AppConfig
{
    // Request paths. Each of them is appended to the address of the current server.
    public const string DEF_FIRE_EVENT = "event/fire";
    /// <summary>
    /// The paths have no leading slash, so the separator must come from the server's address or
    /// from the code that joins the two.
    /// </summary>
    public const string DEF_SYNC_TIME = "event/timesync";
    public const string DEF_LOAD_URL = "player/load";
    public const string DEF_REQUEST_CODE_URL = "player/requestCode";
    public const string DEF_PROFILE_URL = "player/profile";
    public const string DEF_SIGNIN_URL = "player/signin";
    public const string DEF_SIGNUP_URL = "player/signup";
    public const string DEF_VERIFYPHONE_URL = "player/verifyPhone";
    /// <summary>
    /// The last segment is "forget", unlike the constant's name, so search for that word when
    /// matching this request with server logs.
    /// </summary>
    public const string DEF_RECOVER_URL = "player/forget";
    public const string DEF_VISIT_URL = "player/visit";
    public const string DEF_LIKE_URL = "player/like";
    public const string DEF_RANK_URL = "player/leaderboard";
    /// <summary>
    /// This path begins with the whole text of DEF_RANK_URL. Code that recognizes requests must
    /// compare complete paths, because a prefix test for "player/leaderboard" would also match
    /// "player/leaderboardRank".
    /// </summary>
    public const string DEF_RANK_VALUE_URL = "player/leaderboardRank";
    public const string DEF_LOCALIZATION_URL = "player/localization";
    public const string DEF_GET_LIKES = "player/mylikes";
    public const string DEF_Player_SIGNOUT_ACCOUNTTYPE = "player/signout";
    public const string DEF_Player_Extended_Record_By_Name = "player/playerExtendedRecordByName";
    public const string DEF_CREATE_TRIBE_URL = "tribe/create";
    /// <summary>
    /// Written entirely in lower case, unlike "tribe/profileById" below. URL paths are
    /// case-sensitive by standard, so keep each spelling exactly as it is.
    /// </summary>
    public const string DEF_TRIBE_EDIT_DESCRIPTION = "tribe/editdescription";
    public const string DEF_GET_TRIBE_URL = "tribe/getmytribe";
    public const string DEF_TRIBE_SEARCH_URL = "tribe/search";
    public const string DEF_TRIBE_JOIN_REQUEST = "tribe/joinrequest";
    public const string DEF_TRIBE_PROFILE_VIEW = "tribe/profile";
    public const string DEF_USER_REPORT = "report/userReport";
    public const string DEF_TRIBE_PROFILE_VIEW_BY_ID = "tribe/profileById";
    public const string DEF_TRIBE_INVITATION = "tribe/invite";
    public const string DEF_TRIBE_DECIDE_INVITE = "tribe/decideinvite";
    public const string DEF_KICK_FROM_TRIBE = "tribe/kick";
    public const string DEF_TRIBE_MEMBER_PROMOTE = "tribe/promote";
    public const string DEF_TRIBE_MEMBER_DEMOTE = "tribe/demote";
    public const string DEF_TRIBE_UPGRADE = "tribe/upgrade";
    public const string DEF_SHOP_PAYMENT_URL = "shop/payment";
    public const string DEF_SHOP_GLOBAL_PAYMENT_URL = "shop/globalPayment";
    /// <summary>
    /// The three constants for invitations map to paths that speak of friends: accepting is
    /// "invitedByFriend", requesting is "addFriend" and removing is "removeFriend".
    /// </summary>
    public const string DEF_ACCEPT_INVITATION_URL = "relation/invitedByFriend";
    public const string DEF_REQUEST_INVITATION_URL = "relation/addFriend";
    public const string DEF_REMOVE_INVITATION_URL = "relation/removeFriend";
    public const string DEF_INBOX_LIST_URL = "inbox/list";
    public const string DEF_RELATION_GET_ALL_FRIENDS_URL = "relation/getAllFriends";
    public const string DEF_RELATION_SEARCH_URL = "relation/search";
    public const string DEF_INBOX_DELETE_MESSAGE_URL = "inbox/deleteMessage";
    public const string DEF_REQUEST_FOR_DONATION = "donation/requestForDonation";
    public const string DEF_DONATE_ONE_ITEM = "donation/donateOneItem";
    public const string DEF_DONATION_COLLECT_BY_ID = "donation/collectById";
    public const string DEF_DONATION_GET_MY_TRIBE_ACTIVE_DONATION_REQUESTS = "donation/getMyTribeActiveDonationRequests";
    public const string DEF_COOP_ENROLL = "coop/enroll";
    public const string DEF_COOP_CHOOSE = "coop/choose";
    public const string DEF_GET_CURRENT_COOP = "coop/current";
    /// <summary>
    /// Ends in "collectreward", while the harbor's path ends in "collectReward". One cannot be
    /// derived from the other by replacing the first segment.
    /// </summary>
    public const string DEF_COLLECT_REWARD = "coop/collectreward";
    public const string DEF_COOP_SHOUT = "coop/shout";
    public const string DEF_HARBOR_COLLECT_REWARD = "harbor/collectReward";
    public const string DEF_ADS_CAN_WATCH_ANY_MORE_VIDEO_ADS_TODAY = "ads/canWatchAnyMoreVideoAdsToday";

    // Names of parameters in forms, game events and links.
    public const string DEF_INVITATION_CODE = "code";
    public const string DEF_BUILDING_X = "x";
    /// <summary>
    /// The key is "y" although the constant ends in Z. A form that labels this coordinate "z" would
    /// not use the agreed name.
    /// </summary>
    public const string DEF_BUILDING_Z = "y";
    public const string DEF_BUILDING_TYPE = "building";
    /// <summary>
    /// Distinct from DEF_BUILDING_TYPE, whose key is the shorter "building". A request can carry
    /// both without a collision.
    /// </summary>
    public const string DEF_BUILDING_ID = "buildingId";
    public const string DEF_BUILDING_VARIATION = "variation";
    public const string DEF_CONSUMED_GEM = "gems";
    public const string DEF_CURRENT_GEM = "cgem";
    public const string DEF_PRODUCT_NAME = "product";
    public const string DEF_PRODUCT_AMOUNT = "amount";
    public const string DEF_OFFER_PRICE = "price";
    public const string DEF_ORDER_INDEX = "orderIndex";
    public const string DEF_QUEUE_ID = "queueId";
    public const string DEF_QUEUE_TEMP_ID = "tempId";
    public const string DEF_DEALER_REMAINING_TIME = "remainingTime";
    public const string DEF_NAME = "name";
    public const string DEF_MESSAGE = "message";
    public const string DEF_USER_REPORT_TYPE = "userReportType";
    public const string DEF_REPORTED_CHAT_ID = "reportedChatId";
    public const string DEF_REPORTED_CHAT_HISTORY = "reportedChatHistory";
    public const string DEF_LEVEL = "level";
    public const string DEF_DESCRIPTION = "description";
    public const string DEF_STATUS = "status";
    public const string DEF_TARGET_PLAYER_ID = "targetPlayerId";
    public const string DEF_DEVICE_UDID = "udid";
    public const string DEF_RESTORE_KEY = "restoreCode";
    public const string DEF_SALT = "salt";
    public const string DEF_TIME_STAMP = "timestamp";
    public const string DEF_EMAIL = "email";
    public const string DEF_CLIENT_VERSION_PARAM = "version";
    public const string DEF_ORDERLINE_ID = "orderLineId";
    public const string DEF_SHIP_TYPE = "shipType";
    /// <summary>
    /// Player ids travel under different keys: "toPlayerId" here, "targetPlayerId" and
    /// "friendPlayerId" elsewhere. They are not interchangeable, so choose the one that the request
    /// expects.
    /// </summary>
    public const string DEF_SEND_GIFT_TO_PLAYER_ID = "toPlayerId";
    public const string DEF_FIREND_PLAYER_ID = "friendPlayerId";
    public const string DEF_FIREND_PLAYER_NAME = "friendPlayerName";
    public const string DEF_TRIBE_ID = "tribeId";
    public const string DEF_DECISION = "decision";
    public const string DEF_MAP_VISIT_URL_KEY = "mapvisit";
    public const string DEF_PLAYER_URL_KEY = "playerName";
    /// <summary>
    /// Differs from DEF_PLAYER_URL_KEY only in the case of one letter: "playername" against
    /// "playerName". A dictionary with the default string comparison treats them as two keys, so a
    /// lookup with the wrong one finds nothing.
    /// </summary>
    public const string DEF_Profile_Player_Name = "playername";
    public const string DEF_WATCHED_TAPSELL_VIDEO = "videoGemsGained";
}
