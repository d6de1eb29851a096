namespace Pellorin.LocalServer;

/// <summary>Stores the player's settings and progress in the tutorial, and sends the game's texts in the player's language.</summary>
static class Settings
{
    public static void AddTo(GameServer server)
    {
        server.Paths["player/localization"] = request => SendTexts(server.Content.Texts, request);
        server.Paths["player/profile"] = Keep;
        server.On("OnTrainingProceed", action => action.Player.TutorStep = action["step"]);
    }

    extension(LoadData player)
    {
        /// <summary>Returns the number that the player's settings contain under the given key, or 0 if there is none.</summary>
        public int Setting(string key) =>
            int.TryParse(player.SettingsData.SettingsData.GetValueOrDefault(key), out var number) ? number : 0;

        public void Raise(string counter, int amount) =>
            player.SettingsData.SettingsData[counter] = (player.Setting(counter) + amount).ToString();
    }

    /// <summary>Returns the game's texts in the requested language, or only their hash if the client already has them.</summary>
    static Reply SendTexts(IReadOnlyDictionary<string, LocalizationData> all, GameRequest request)
    {
        request.Sender?.Data.Language = request["lang"];
        var texts = all.GetValueOrDefault(request["lang"]) ?? all["en_US"];
        return texts.Hash == request["hash"] ? new LocalizationData { Hash = texts.Hash } : texts;
    }

    static Reply Keep(GameRequest request)
    {
        var settings = request.Account.Player.SettingsData.SettingsData;
        settings[request["key"]] = request["value"];
        return new ProfileSettingsData { Data = settings };
    }
}
