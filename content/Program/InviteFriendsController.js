const InviteFriendsController = {
    // The amounts of xp at which the player is asked to invite friends.
    getInviteFriends() {
        return [5000, 12000];
    },
};
