/*
 * Tells the template registry how to build each popup, under a name made from its type. Register
 * hands over functions rather than finished popups; PopupManager.Create asks for the same name on
 * the first use of a type. Create then finds the BasePopup in the built tree, sets its type and
 * pools it, so Register has to run before the first popup is requested. When Create gets no view
 * for a name, it falls back to MissingPopup.
 */
using static Pellorin.Ui.PopupManager;

namespace Pellorin.Ui;

/// <summary>Registers the function that builds each type of popup.</summary>
static class PopupTemplates
{
    public static void Register()
    {
        // The manager keeps one object per type, so two types with the same function give two
        // popups that can be open at once. Each call makes a new SimpleConfirmPopup, which keeps
        // their texts and buttons apart.
        Add(PopupType.simpleConfirm, () => SimpleConfirmPopup.Build(new()));
        Add(PopupType.simpleConfirm2, () => SimpleConfirmPopup.Build(new()));
        Add(PopupType.confirmList, ConfirmListPopup.Build);
        Add(PopupType.confirmList2, ConfirmListPopup.Build);
        Add(PopupType.mentor, MentorPopup.Build);
        Add(PopupType.simpleMentor, SimpleMentorPopup.Build);
        Add(PopupType.mentorConfirm, MentorConfirmationPopup.Build);
        Add(PopupType.wheatTraining, () => TrainingAnimationPopup.Build("fields"));
        Add(PopupType.eggTraining, EggAnimationPopup.Build);
        // PopupManager.Create sets the popup's type only after the build function returns, so a
        // function shared by several types cannot read the type while it builds.
        Add(PopupType.factoryTraining, EggAnimationPopup.Build);
        Add(PopupType.factoryTraining2, EggAnimationPopup.Build);
        Add(PopupType.info, InfoPopup.Build);
        Add(PopupType.rankingHelp, InfoPopup.Build);
        Add(PopupType.noInternetConnection, () => ConfirmListPopup.Build(new() { picture = Kit.Icon("no-connection", 120, 90) }));
        Add(PopupType.waiting, WaitingPopup.Build);
        Add(PopupType.donateRequest, DonateRequestPopup.Build);
        Add(PopupType.serverMessage, ServerMessagePopup.Build);
        Add(PopupType.giftMessage, GiftMessagePopup.Build);
        Add(PopupType.playerProfile, PlayerProfilePopup.Build);
        Add(PopupType.likersList, LikersListPopup.Build);
        Add(PopupType.leagues, BoardLeaguesPopup.Build);
        Add(PopupType.insertInvitation, InsertInvitationPopup.Build);
        Add(PopupType.invitationMentor, InvitationMentorPopup.Build);
        Add(PopupType.vandrelregisterphone, VandrelRegisterPhonePopup.Build);
        Add(PopupType.vandrelcompleteregistration, VandrelCompleteRegistrationPopup.Build);
        Add(PopupType.vandrelafterregistration, VandrelAfterRegistrationPopup.Build);
        Add(PopupType.harbor, HarborPopup.Build);
        Add(PopupType.coopReward, CoopRewardPopup.Build);
        Add(PopupType.exchange, ExchangePopup.Build);
        Add(PopupType.mobileNumberRequest, MobileNumberRequestPopup.Build);
        Add(PopupType.levelup, LevelupPopup.Build);
        Add(PopupType.nextLevelInfo, NextLevelInfoPopup.Build);
        Add(PopupType.confirmRequirements, ConfirmRequirementsPopup.Build);
        Add(PopupType.buyRequirements, BuyRequirementsPopup.Build);
        Add(PopupType.consumeGem, ConsumeGemPopup.Build);
        Add(PopupType.systemSell, SystemSellPopup.Build);
        Add(PopupType.confirmGem, ConfirmGemPopup.Build);
        Add(PopupType.selectLanguage, SelectLanguagePopup.Build);
        // This template belongs to no popup type, so it bypasses the helper below and is
        // registered under its full name, without the suffix.
        Templates.Add("Language_Button", SelectLanguagePopup.BuildButton);
        Add(PopupType.rateUsConfirm, RateUsConfirmPopup.Build);
        Add(PopupType.hiddenMenu, HiddenMenuPopup.Build);
        Add(PopupType.userPass, UserPassPopup.Build);
        Add(PopupType.signOut, SignOutPopup.Build);
        Add(PopupType.account, AccountPopup.Build);
        Add(PopupType.socialAccountLogin, SocialAccountLoginPopup.Build);
        Add(PopupType.findAnotherAccount, FindAnotherAccountPopup.Build);
        Add(PopupType.restore, RestorePopup.Build);
        Add(PopupType.portConfirm, PortConfirmPopup.Build);
        Add(PopupType.achievement, AchievementPopup.Build);
        Add(PopupType.dailyReward, DailyRewardPopup.Build);
        Add(PopupType.cafebazaarYalda, CafebazaarYaldaPopup.Build);
        Add(PopupType.CafebazaarInfo, CafebazaarInfoPopup.Build);
    }

    /// <summary>
    /// The name must match the one that PopupManager.Create forms, including its case:
    /// PopupType.levelup gives "levelup_Popup".
    /// </summary>
    static void Add(PopupType type, Func<Engine.SceneObject> build) => Templates.Add(type + "_Popup", build);
}
