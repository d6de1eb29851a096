namespace Pellorin.Core;

/// <summary>Installs the game rules and the server's JavaScript program at the start of a session.</summary>
/// <remarks>At log-in, the server sends only what the client's stored copies lack, so the copies are used for the rest.</remarks>
static class SessionScripts
{
    /// <summary>
    /// Installs the game rules that the server sent or, if it sent none, the copy on this device. Returns false if there are no rules at
    /// all.
    /// </summary>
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

    /// <summary>
    /// Starts the JavaScript program that the server sent or, if it sent none, the copy on this device. Returns whether the session can
    /// continue.
    /// </summary>
    /// <remarks>If a program from the server fails to start, the session continues without quests and offers.</remarks>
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
        // Without a stored copy, the server sends the program again at the next log-in. If the stored copy itself has failed, it may be
        // damaged, so this session ends and the next log-in follows immediately.
        JsScriptLocalCache.DeleteAllCachedScripts();
        return !isKept;
    }

    /// <summary>Copies the network settings, such as the time limits for requests, from the game rules to the configuration.</summary>
    /// <remarks>Throws an exception, which ends the start of the session, if the rules lack one of them.</remarks>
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
