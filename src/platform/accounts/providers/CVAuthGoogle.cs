/*
 * Gets a player's id and codes from Google Play Games through Java and keeps the last answer in
 * fields for the getters. Authenticate and SignIn both go through FetchToken: DoFetchToken starts
 * the Java request, TokenResultCallback reads the answer on a thread of the device, and the
 * engine's thread passes it to Take. Each fetch that ends also stores whether it worked, and
 * Initialize reads that at the next start to decide on signing in by itself.
 */
using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Engine;
using Stage.Bridge;
using Stage.Device;

namespace CV.Auth;

/// <summary>Signs players in with Google Play Games, through the Java classes that come with it. Devices without them can't.</summary>
public class CVAuthGoogle : CVAuthProvider
{
    private const string ShouldAutoLogin = "shouldAutoLogin";

    /// <summary>
    /// DoFetchToken passes these by position and in another order: there _requestIdToken comes
    /// before _requestId. Both are booleans, so the signature wouldn't reveal a swap.
    /// </summary>
    private readonly bool _requestAuthCode = true, _requestEmail, _requestId = true, _requestIdToken, _forceRefresh, _hidePopups;
    private readonly string[] _oauthScopes = [];
    private readonly string _accountName = "";

    /// <summary>
    /// Null until the first answer, then replaced together by each one, even by an answer whose
    /// status is an error.
    /// </summary>
    private string? _serverAuthCode, _playerEmailAddress, _idToken, _id;

    public override string Name => "google";

    public override void Initialize(Dictionary<string, object?>? config, ILogger? logger)
    {
        base.Initialize(config, logger);
        // Needs both the setting and the stored 1 that a successful fetch leaves. The sign-in has
        // no callback, so its outcome shows only in the fields and the log.
        if (!Config.GetValue("enableAutoLogin", false) || Preferences.GetInt(ShouldAutoLogin) != 1) return;
        Logger?.Log(LogSeverity.Normal, "CVAuthGoogle is going to AutoLogin");
        Authenticate(null, null);
    }

    public override void Authenticate(Dictionary<string, object?>? providerSettings, Action<CVProviderAuthData?, Exception?>? callback) =>
        new Attempt<CVProviderAuthData>(callback).Run(async attempt => await FetchToken(attempt) is { } error
            ? (null, error)
            : (new CVProviderAuthData { uuid = _id, provider = Name, token = _idToken }, null));

    /// <param name="callback">Gets whether the player is signed in.</param>
    public void SignIn(Action<bool>? callback = null) =>
        new Attempt<bool>((isSignedIn, _) => callback?.Invoke(isSignedIn)).Run(async attempt => (await FetchToken(attempt) is null, null));

    public void SignOut()
    {
        // Otherwise a failure would sign the player in again at the next start.
        SetAutoLogin(false);
        JavaObject activity = GetActivity();
        activity.Call("signOut", activity);
    }

    public void SetAutoLogin(bool isOn) => Preferences.SetInt(ShouldAutoLogin, isOn ? 1 : 0);

    /// <summary>A code with which a server can ask for the player's identity, once.</summary>
    public string? GetServerAuthCode() => _serverAuthCode;

    public string? GetPlayerEmailAddress() => _playerEmailAddress;

    public string? GetIdToken() => _idToken;

    public string? GetId() => _id;

    public JavaObject GetActivity() => new JavaClass(JavaClasses.Entry).Get<JavaObject>("currentActivity")!;

    /// <summary>
    /// Android gives no launch intent for a package that isn't installed, which makes this false,
    /// as does any exception on the way.
    /// </summary>
    public bool GooglePlayServicesPresent()
    {
        try
        {
            JavaObject? packages = GetActivity().Call<JavaObject>("getPackageManager");
            return packages?.Call<JavaObject>("getLaunchIntentForPackage", "com.google.android.play.games") is not null;
        }
        catch (Exception)
        {
            return false;
        }
    }

    /// <returns>The error; null after a success.</returns>
    private async Task<Exception?> FetchToken(Attempt attempt)
    {
        (TokenResult? result, Exception? error) = await attempt.Ask<TokenResult>(DoFetchToken);
        // An answer can still be a failure: Take turns its status into an error. Without an answer
        // the error from the request stays.
        if (result is not null) error = Take(result);
        // A failure switches the automatic sign-in off, so the next start doesn't repeat it
        // unasked.
        SetAutoLogin(error is null);
        return error;
    }

    private void DoFetchToken(Action<TokenResult?, Exception?> callback)
    {
        JavaClass bridge;
        try
        {
            // Stands in a try of its own because only a missing class means that the device lacks
            // the service. Later exceptions go to the callback as they are.
            bridge = new JavaClass(TokenResultCallback.BridgeClass);
        }
        catch (JavaException error)
        {
            throw new CVAuthProviderDisabledException("This device has no Google Play Games.", error);
        }

        try
        {
            // The order has to match FetchSignature: the activity, five booleans up to
            // _forceRefresh, the array of scopes, _hidePopups and the account name.
            object?[] arguments =
                [GetActivity(), _requestAuthCode, _requestEmail, _requestIdToken, _requestId, _forceRefresh, _oauthScopes, _hidePopups, _accountName];
            // The answer comes on a thread of the device.
            var answer = new TokenResultCallback((result, error) => CVEngineUtils.CallOnEngineThread(() => callback(result, error)));
            // The call returns a pending result, not the tokens; they come only through the
            // callback that is set on it.
            bridge.CallBySignature<JavaObject>("fetchToken", TokenResultCallback.FetchSignature, arguments)!
                .Call(TokenResultCallback.SetCallback, answer);
        }
        catch (Exception error)
        {
            Logger?.Log(LogSeverity.Error, $"Exception launching token request: {error.Message} {error}");
            callback(null, error);
        }
    }

    /// <summary>
    /// Stores the values before it looks at the status. Only 0 is a success; a status of 4, for
    /// instance, gives the error "ResultCode: 4".
    /// </summary>
    private Exception? Take(TokenResult result)
    {
        (_serverAuthCode, _playerEmailAddress, _idToken, _id) = (result.AuthCode, result.Email, result.IdToken, result.Id);
        string code = AuthData.Shorten(_serverAuthCode), token = AuthData.Shorten(_idToken);
        Logger?.Log(LogSeverity.Normal, $"_serverAuthCode: {code} _idToken: {token} _id: {_id}");
        return result.StatusCode == 0 ? null : new Exception($"ResultCode: {result.StatusCode}");
    }
}

/// <summary>The answer of Google Play Games.</summary>
internal sealed record TokenResult(int StatusCode, string? AuthCode, string? Email, string? IdToken, string? Id);

/// <summary>Waits for the token. The Java names of the whole way are here.</summary>
internal sealed class TokenResultCallback(Action<TokenResult?, Exception?> callback) : JavaProxy("com.google.android.gms.common.api.ResultCallback")
{
    public const string BridgeClass = "com.google.games.bridge.TokenFragment";
    /// <summary>
    /// In JNI notation Z is a boolean, [L…; an array of objects, and the type after the bracket is
    /// what the method returns. One wrong character and Java finds no such method.
    /// </summary>
    public const string FetchSignature =
        "(Landroid/app/Activity;ZZZZZ[Ljava/lang/String;ZLjava/lang/String;)Lcom/google/android/gms/common/api/PendingResult;";
    public const string SetCallback = "setResultCallback";

    /// <summary>
    /// Java calls this by its name, so it has to stay spelled as in the ResultCallback interface.
    /// </summary>
    public void onResult(JavaObject result)
    {
        TokenResult answer;
        try
        {
            answer = new TokenResult(result.Call<int>("getStatusCode"), result.Call<string>("getAuthCode"), result.Call<string>("getEmail"),
                result.Call<string>("getIdToken"), result.Call<string>("getId"));
        }
        catch (Exception error)
        {
            callback(null, error);
            return;
        }

        // Outside the try, so that an exception from the callback itself doesn't make it run a
        // second time with an error.
        callback(answer, null);
    }
}
