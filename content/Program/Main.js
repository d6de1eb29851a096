// The game's script program. The server sends it at log-in; the client runs it and calls these functions by name.
// All files of this folder make one program, so order does not matter as long as files only define things.
// The host's own globals begin with an underscore: _player, _game, _log, _emitEvent and their neighbours.

// Called once, when the city stands.
function init() {
    TutorialController.init();
    QuestController.init();
    Shop.ShopController.init();
}
