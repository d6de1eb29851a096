namespace Pellorin.Core;

/// <summary>
/// Installs the rules and the program that a session plays by: those that came with the player, or the ones kept on the
/// device. The server leaves out what the log-in said to be there.
/// </summary>
static class SessionScripts
{
    /// <returns>Whether there are rules at all.</returns>
    public static bool InstallRules(LoadData data)
    {
        var script = data.ScriptAST;
        if (script?.Constants is { Count: > 0 })
        {
            if (!string.IsNullOrWhiteSpace(data.ScriptHash))
                ScriptLocalCache.SaveScript(script, data.ScriptHash);
            PersistanceScript.Instance.ScriptAST = script;
        }
        else
            script = ScriptLocalCache.GetLatestScript().Script ?? PersistanceScript.Instance.ScriptAST;
        if (script?.Constants is not { Count: > 0 })
        {
            Qeltlogger.LogError("Server did not send an script but client doesn't have one either.");
            AnalyticController.Instance.LogEvent("NoScriptException");
            ScriptLocalCache.DeleteAllCachedScripts();
            return false;
        }
        ScriptEngine.instance!.SetScript(script);
        Qeltlogger.Log("Script Version is: " + ScriptEngine.instance.GetVersion());
        return true;
    }

    /// <returns>Whether there is a program to play with. Without one that starts, quests and offers are missing.</returns>
    public static async Task<bool> InstallProgram(LoadData data)
    {
        var program = JsScriptDecryptor.Decrypt(data.JsScript, data.JsScriptIV);
        var isKept = string.IsNullOrWhiteSpace(program);
        if (isKept)
            program = JsScriptLocalCache.GetLatestScript().Script;
        else if (!string.IsNullOrWhiteSpace(data.JsScriptHash))
            JsScriptLocalCache.SaveScript(program!, data.JsScriptHash);
        if (string.IsNullOrWhiteSpace(program))
        {
            Qeltlogger.LogError("Server did not send a jsScript but client doesn't have one either.");
            AnalyticController.Instance.LogEvent("NoJsScriptException");
            JsScriptLocalCache.DeleteAllCachedScripts();
            return false;
        }
        await JsScriptEngine.instance!.Initialize(program);
        if (!JsScriptEngine.HasFailed)
            return true;
        // the next log-in asks the server for it: at once if this one came from the device, where it may have been damaged
        JsScriptLocalCache.DeleteAllCachedScripts();
        return !isKept;
    }

    /// <summary>The rules decide how the client talks to the server. One that they lack fails the start.</summary>
    public static void ReadNetworkSettings(AppConfig config)
    {
        config.network_batch_threshold = Read("NETWORK_BATCH_THRESHOLD");
        config.network_batch_timeout = Read("NETWORK_BATCH_TIMEOUT");
        config.network_batch_agile_timeout = Read("NETWORK_BATCH_AGILE_TIMEOUT");
        config.network_retry_count = Read("NETWORK_RETRY_COUNT");
        config.http_request_timeout_initial = Read("HTTPREQUEST_TIMEOUT_INITIAL");
        config.http_request_timeout_multiplier = Read("HTTPREQUEST_TIMEOUT_MULTIPLIER");
        config.http_request_timeout_max = Read("HTTPREQUEST_TIMEOUT_MAX");
    }

    static int Read(string constant) => int.TryParse(ScriptEngine.instance!.GetConstant(constant), out var value)
        ? value
        : throw new FormatException($"The rules' constant {constant} is no whole number.");
}
