/*
 * Opens a session in a chain of callbacks: CreateSession signs the player in,
 * CallServerCreateSession sends the token and device data, and OnCreateSessionSucceeded lets
 * ReadSession copy the answer into the session's properties. A step that fails passes an Error to
 * the callback and ends the chain; null there means that the session is ready. Many settings are
 * searched in the answer, then in its "config" part, then in the program's built-in settings,
 * while tokens and ids come from the answer alone.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Text.Json;
using CV.Auth;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Server;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <remarks>How a session begins. Callbacks get what went wrong, or null.</remarks>
public partial class GameSession
{
    /// <summary>Signs the player in, then asks the server for a session.</summary>
    public virtual void CreateSession(Action<Error?> callback)
    {
        (SessionWarningTitle, SessionWarningMessage, EnableSessionWarningContinue) = (null, null, true);
        Log.Info($"{nameof(CreateSession)} {nameof(RunOffline)}: {RunOffline}");
        CVTimers.Start("Authenticate");
        // The answer may come on any thread.
        CVAuth.Authenticate((login, error) => CVEngineUtils.CallOnEngineThread(() =>
        {
            CVTimers.Stop("Authenticate");
            // A login that can't be checked comes with the reason.
            if (login is null || error is not null)
            {
                // A refused login gives its plain message, any other exception its full text with
                // type and stack. With neither login nor error the message is null and becomes
                // "Unauthorized" below.
                string? message = error is null or CVAuthUnauthorizedException ? error?.Message : error.ToString();
                callback(new Error(string.IsNullOrEmpty(message) ? "Unauthorized" : message, nameof(CreateSession)));
                return;
            }

            UIManager.Instance?.TitleDialogSetCVID(login.cvid);
            CallServerCreateSession(login, callback);
        }));
    }

    protected void CallServerCreateSession(CVLocalAuthData authData, Action<Error?> callback)
    {
        // Set before the request is built, which reads it below; OnRequestCreated adds it to later
        // requests as well.
        AccessToken = authData.token;
        // Built directly and not by CreateRequest, so OnRequestCreated adds nothing to it: there
        // is no session token yet, and the access token is added by hand.
        var request = new Request(_appUrl, "/game/create_session");
        request.AddField("verify_state", "");
        request.AddField("device_model", Machine.Model);
        request.AddField("device_os", Machine.OperatingSystem);
        request.AddField("client_user_id", Machine.Id);
        request.AddField("install_id", Preferences.GetText("INSTALL_ID"));
        request.AddField("appsflyer_id", OutsideServices.Attribution?.Call("getAppsFlyerId") as string);
        request.AddField("lang", GameManager.ChatLanguage);
        request.AddField("sid", GameManager.StatsSessionID);
        // Minutes from local time to UTC, so the sign is the reverse of the usual offset: UTC+2
        // gives -120, UTC-5 gives 300.
        request.AddField("tz_offset", (-(int)DateTimeOffset.Now.Offset.TotalMinutes).ToString(CultureInfo.InvariantCulture));
        request.AddField("access_token", AccessToken);
        // OnRequestComplete runs before this handler and has already passed a good answer to the
        // inspectors. If OnSessionRequestError returns true for a failure, this handler isn't
        // called, and neither is the callback.
        QueueSessionRequest(request, response =>
        {
            if (response.IsError) callback(new Error(response, nameof(CreateSession)));
            else if (response.JSONObject is not { } data) callback(new Error("Response not valid JSON object.", nameof(CreateSession)));
            else
            {
                // Null when the header is absent, whereas LastServerVersion keeps its former value
                // then.
                ServerVersion = response.GetResponseHeader("cv-version", null);
                OnCreateSessionSucceeded(data, callback);
            }
        });
    }

    /// <param name="data">The server's answer; the program's own settings count without one.</param>
    protected void OnCreateSessionSucceeded(Dictionary<string, object?>? data, Action<Error?> callback)
    {
        // Cleared before the answer is dispatched below: if that holds a true
        // "needs_session_update", the inspector sets the flag again.
        IsNewSessionRequested = false;
        // The order of the array is the order of precedence: a value in the answer wins over its
        // "config" part, and that over the built-in settings.
        string? problem = ReadSession(data, [data, data.GetOrDefault("config") as Dictionary<string, object?>, LoadConfigFromResources()]);
        if (problem is not null)
        {
            callback(new Error(problem, nameof(OnCreateSessionSucceeded)));
            return;
        }

        // Again: only now the session is what these keys speak of.
        DispatchToResponseInspectors(data);
        callback(null);
    }

    /// <summary>The value of the first source that has one which converts.</summary>
    protected static T? GetConfig<T>(string name, params Dictionary<string, object?>?[] configs) => GetConfig(name, default(T), configs);

    /// <summary>
    /// A null value or one that doesn't convert is passed over like a missing one. With "cvid" null
    /// in the answer and 7 in its "config" part, the result is 7; the fallback counts only when no
    /// source has a usable value.
    /// </summary>
    protected static T? GetConfig<T>(string name, T? fallback, params Dictionary<string, object?>?[] configs)
    {
        foreach (Dictionary<string, object?>? config in configs)
        {
            if (config.GetOrDefault(name) is { } value && ScriptConvert.TryConvert(value, out T? found)) return found;
        }
        return fallback;
    }

    /// <summary>The settings that came with the program, as they are written; null where they can't be read.</summary>
    protected static Dictionary<string, object?>? LoadConfigFromResources()
    {
        try
        {
            // No such text, or JSON whose root isn't an object, gives null just as malformed JSON
            // does, and the session then reads from the other sources.
            return Stage.Engine.Current.Assets.ReadBuiltInText("config") is { } text ? Json.Read(text) as Dictionary<string, object?> : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Reads the server's answer, up to the first problem, which is returned. Settings that were read before it stay.</summary>
    private string? ReadSession(Dictionary<string, object?>? answer, Dictionary<string, object?>?[] configs)
    {
        // Without an answer nothing counts as missing, so the same steps can read the built-in
        // settings alone.
        bool IsMissing(string? value) => answer is not null && string.IsNullOrEmpty(value);

        Simulation.DebugEnv = GetConfig<bool>("enable_debug_session", configs);
        if (GetConfig<string>("now_ticks", configs) is { Length: > 0 } ticks)
        {
            // The upper limit is needed because the DateTime constructor throws beyond it. Zero
            // and negative numbers pass, but leave the clocks as they were.
            if (!long.TryParse(ticks, CultureInfo.InvariantCulture, out long now) || now > DateTime.MaxValue.Ticks) return "failed parsing server time";
            // The three belong together: Now() adds to the server's start the uptime since
            // _clientSessionStartTime. If uptime is 100 s here and 130 s later, Now() gives the
            // server's time plus 30 s.
            if (now > 0)
                (_serverSessionStart, _clientSessionStartTime, _localSessionStartTime) = (new DateTime(now, DateTimeKind.Utc), Uptime, DateTime.Now);
        }
        else if (answer is not null) return "response missing server time ('now_ticks')";

        // Read from the answer only, so built-in settings can't stand in for a token.
        SessionToken = GetConfig<string>("session_token", answer);
        if (IsMissing(SessionToken)) return "response missing session token ('session_token')";
        SessionID = GetConfig<string>("sid", answer);
        if (IsMissing(SessionID)) return "response missing session id ('sid')";
        CVID = GetConfig("cvid", -1L, configs);
        if (answer is not null && CVID == 0) return "response missing user cvid ('cvid') or cvid is a long";
        AssetURLBase = GetConfig<string>("asset_url_base", configs);
        if (IsMissing(AssetURLBase)) return "response missing 'asset_url_base'";
        // Neither this nor the localization address is required: a null is kept and reading goes
        // on.
        ProtoDataURLBase = GetConfig<string>("protodata_url_base", configs);
        LocalizationURLBase = GetConfig<string>("localization_url_base", configs);
        // LoadProtoData uses this version to choose between built-in content and a downloaded
        // file.
        ProtoDataVersion = GetConfig<string>("protodata_version", answer);
        if (IsMissing(ProtoDataVersion)) return "response missing 'protodata_version'";

        SessionWarningTitle = GetConfig<string>("session_warning_title", configs);
        SessionWarningMessage = GetConfig<string>("session_warning_message", configs);
        // Only the answer can turn this off; without a value there the player may continue.
        EnableSessionWarningContinue = GetConfig("session_warning_continue", true, answer);

        // The cast to an enum would accept any number, so the level is held to 0 to 3 first: -1
        // becomes 0, and 7 becomes 3.
        TimedMetrics.LogLevel = (LogLevels)Math.Clamp(GetConfig("log_level", 0L, configs), 0, 3);
        TimedMetrics.ClientMetricsUploadInterval = TimeSpan.FromSeconds(GetConfig("log_upload_interval", 300L, answer));
        // The first upload is due one whole interval from now, 300 s unless the answer says
        // otherwise. It is in UTC because UploadTimerMetrics compares it with UtcNow.
        TimedMetrics.ClientMetricsNextUploadTime = DateTime.UtcNow + TimedMetrics.ClientMetricsUploadInterval;
        TimedMetrics.SessionID = SessionID;
        return null;
    }
}
