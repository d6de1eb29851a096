namespace Pellorin.Hud;

// Uploads the game's log and opens the web page on which the player can describe a bug.
public sealed partial class SettingsScreen
{
    readonly Button BugReportButton = new();
    SceneObject BugReportButtonInsideTextObj = null!, BugReportButtonIconObj = null!, BugReportButtonWaitingImageObj = null!;

    /// <summary>Uploads the game's log and opens the web page on which the player can describe a bug.</summary>
    /// <remarks>The page opens even if the upload fails.</remarks>
    public async Task BugReport()
    {
        ShowWaiting(true);
        try
        {
            var parameters = await UploadLog();
            parameters["pid"] = _player.id.ToString();
            parameters["l"] = Language;
            var parametersString = "?" + Toolbox.ConvertDicToKeyValueString(parameters);
            Qeltlogger.LogInfo("Log upload result parametersString: " + parametersString);
            NavigateToURL(_appController.appConfig.GetBugReportURL() + parametersString);
        }
        finally
        {
            if (!IsDestroyed)
                ShowWaiting(false);
        }
    }

    static async Task<Dictionary<string, string>> UploadLog()
    {
        string pack;
        try
        {
            pack = await LogCompressor.Compress();
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("The log cannot be packed: {0}", error);
            return new() { ["logUploadStatus"] = "compressFailed" };
        }
        var result = await LogUploader.UploadAsync(pack, new(_player.id));
        var parameters = new Dictionary<string, string>();
        if (result.Status == UploadStatus.Success)
            parameters["logKey"] = result.Key;
        parameters["logUploadStatus"] = result.Status.ToString();
        return parameters;
    }

    void ShowWaiting(bool waits)
    {
        BugReportButton.Interactable = !waits;
        BugReportButtonInsideTextObj.Active = BugReportButtonIconObj.Active = !waits;
        BugReportButtonWaitingImageObj.Active = waits;
    }
}
