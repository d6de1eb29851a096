namespace Pellorin.PlatformServices;

/// <summary>Uploads the game's log files when the server requests them.</summary>
public static class AutoLogUploader
{
    /// <summary>Starts to listen for requests from the server to upload the game's log files.</summary>
    /// <remarks>Can be called in every session, because it replaces the previous subscription.</remarks>
    public static void Init()
    {
        UserMQTTNotificationManager.GeneralNotificationReceived -= UserMQTTNotificationManager_GeneralNotificationReceivedHandler;
        UserMQTTNotificationManager.GeneralNotificationReceived += UserMQTTNotificationManager_GeneralNotificationReceivedHandler;
    }

    static void UserMQTTNotificationManager_GeneralNotificationReceivedHandler(
        UserMQTTNotificationManager sender, ChatEvent.UserMQTTNotificationArgs args)
    {
        if (args.data.Type == (int)UserMQTTNotificationManager.UserMQTTNotifType.autoLogUploadRequest)
            AutoLogUpload().LogFailure(nameof(UserMQTTNotificationManager_GeneralNotificationReceivedHandler));
    }

    public static async Task AutoLogUpload()
    {
        Qeltlogger.LogInfo("AutoLogUpload request received.");
        string pack;
        try
        {
            pack = await LogCompressor.Compress();
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning("AutoLogUpload: Compress failed. Will ignore.");
            Report("null", "CompressFailed: " + error.Message);
            return;
        }
        var result = await LogUploader.UploadAsync(pack, new(Player.instance!.id));
        if (result.Status != UploadStatus.Success)
            Qeltlogger.LogWarning("AutoLogUpload: Upload failed.");
        Report(result.Key, result.Status.ToString());
    }

    static void Report(string logKey, string status) =>
        NetworkManager.instance?.Tell("OnAutoLogUploadFinish", [("logKey", logKey), ("status", status)], instant: true);
}
