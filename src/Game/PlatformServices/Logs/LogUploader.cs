using System.Text;
using System.Text.Json;

namespace Pellorin.PlatformServices;

/// <summary>Uploads compressed log files to the developers' log service.</summary>
public static class LogUploader
{
    const string serviceName = "logs";
    const int uploadTryCount = 2;

    static readonly TimeSpan uploadTimeout = TimeSpan.FromSeconds(15);

    /// <summary>The URL to which log files are uploaded, or null before the first upload.</summary>
    /// <remarks>The game rules provide the URL. It is kept until the game is closed.</remarks>
    static string? uploadEndPoint;
    static bool uploadEnabled;

    static LogUploader() => App.Starting += () => uploadEndPoint = null;

    /// <summary>Uploads a compressed log file to the developers' log service, and returns the result.</summary>
    /// <remarks>Does not throw an exception if the upload fails.</remarks>
    public static async Task<UploadResult> UploadAsync(string filePath, LogUploadMetadataModel metadata)
    {
        for (var i = 0; i < uploadTryCount; i++)
            try
            {
                SetUp();
                return uploadEnabled
                    ? new(UploadStatus.Success, await SendLogFile(filePath, metadata))
                    : new(UploadStatus.Disabled, "");
            }
            catch (Exception error)
            {
                Qeltlogger.LogInfo($"Failed to upload log file. ({error.Message})");
            }
        return new(UploadStatus.UploadFailed, "");
    }

    static void SetUp()
    {
        if (uploadEndPoint != null)
            return;
        var rules = ScriptEngine.instance!;
        uploadEnabled = int.Parse(rules.GetConstant("CLIENT_LOG_UPLOAD_ENABLED")) == 1;
        uploadEndPoint = rules.EvaluateFormula("get_service_hostname",
            ("service", serviceName), ("region", AppController.instance!.connection.ToString())).AsString + "/v1/upload";
    }

    static async Task<string> SendLogFile(string filePath, LogUploadMetadataModel metadata)
    {
        var client = new WebClientExtended(uploadTimeout) { Headers = { ["Content-Type"] = "application/octet-stream" } };
        var url = $"{uploadEndPoint}?metadata={Uri.EscapeDataString(JsonSerializer.Serialize(metadata))}";
        var answer = Encoding.UTF8.GetString(await client.UploadDataAsync(url, await File.ReadAllBytesAsync(filePath)));
        var key = answer is ['"', .. var text, _] ? text : answer;
        return Guid.TryParse(key, out _) ? key : throw new InvalidDataException($"Invalid response '{key}'.");
    }
}
