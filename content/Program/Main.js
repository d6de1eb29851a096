// The server's JavaScript program. The server sends it at log-in, and the client runs it and calls these functions by name.
// All files in this folder are combined into one program. Their order does not matter as long as they only define constants and functions.
// The global functions and objects of the client start with an underscore, such as _player, _game, _log and _emitEvent.

// Called once, when the city has been loaded.
function init() {
    TutorialController.init();
    QuestController.init();
    Shop.ShopController.init();
}
