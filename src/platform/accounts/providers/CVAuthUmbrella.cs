using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using Stage;
using Stage.Device;
using Answer = (CV.Auth.CVProviderAuthData? Data, System.Exception? Error);
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <summary>
/// A service that brings a player's users at several providers together under one id of its own. Some of them are providers here, too;
/// others sign in in the browser.
/// </summary>
public partial class CVAuthUmbrella : CVAuthService
{
    private const string IdKey = "CVAuthUmbrella_UmbrellaID", AccessTokenKey = "CVAuthUmbrella_AccessToken",
        RefreshTokenKey = "CVAuthUmbrella_RefreshToken", SubproviderKey = "CVAuthUmbrella_SubproviderName",
        AliasKey = "CVAuthUmbrella_LastAlias", AnonymousKey = "CVAuthUmbrella_AnonymousDod";

    private string _subproviderName = "";

    /// <summary>Whether the player is an anonymous one of "dod", without an id here.</summary>
    private bool _loggedIntoAnonymousDod;

    public override string Name => "umbrella";

    /// <summary>How the player was called at the last sign-in that said so.</summary>
    public string LastAlias { get; private set; } = "";

    private protected override string VerifyPath => $"/v1.0/users/{Escape(UserId)}/";

    private protected override (string, Table) RefreshRequest =>
        ($"/v1.0/tokens/refresh/?client={Escape(ClientId)}", new() { ["clientSecret"] = "", ["refreshToken"] = RefreshToken });

    public override void Initialize(Dictionary<string, object?>? config, ILogger? logger)
    {
        base.Initialize(config, logger);
        (UserId, AccessToken, RefreshToken) = (Preferences.GetText(IdKey), ReadSecret(AccessTokenKey), ReadSecret(RefreshTokenKey));
        (_subproviderName, LastAlias) = (Preferences.GetText(SubproviderKey), Preferences.GetText(AliasKey));
        _loggedIntoAnonymousDod = Preferences.GetInt(AnonymousKey) == 1;
        Log.Info("CVAuth_Umbrella Initialize");
        ListenToLinks();
    }

    /// <param name="providerSettings">
    /// "subprovider" names one of <see cref="GetAvailableSubproviderNames"/>; "dod" also needs "email" and "password". Without it the login
    /// goes on that the device has. "relogin" forgets that one first.
    /// </param>
    /// <param name="callback">Gets the player or an error.</param>
    public override void Authenticate(Dictionary<string, object?>? providerSettings, Action<CVProviderAuthData?, Exception?>? callback)
    {
        Log.Info("CVAuth_Umbrella Authenticate");
        StopWaiting();
        Begin(callback, async attempt =>
        {
            object? subprovider = providerSettings.GetOrDefault(CVAuth.SubproviderString);
            bool isKnown = subprovider is null || subprovider is string name && GetAvailableSubproviderNames().Contains(name);
            if (isKnown && providerSettings.GetOrDefault("relogin") is true) Forget();
            if (subprovider is null) return await GoOn(attempt);
            (UmbrellaLogin? login, Exception? error) = await SignIn(attempt, providerSettings!);
            if (login is null) return (null, error);
            if (login.HasId) Enter(login);
            return (login.Data, null);
        });
    }

    /// <summary>Adds another user of the player to the id. An anonymous player gets one by it, which the caller hears as an error.</summary>
    public override void AddSubproviderBinding(Dictionary<string, object?>? providerSettings, Action successCallback, Action<Exception?> errorCallback)
    {
        void End(bool isBound, Exception? error)
        {
            if (isBound) successCallback();
            else errorCallback(error);
        }

        StopWaiting();
        Begin<bool>(End, async attempt =>
        {
            (UmbrellaLogin? login, Exception? error) = await SignIn(attempt, providerSettings ?? []);
            if (login is null) return (false, error);
            if (!_loggedIntoAnonymousDod) error = await Link(attempt, login);
            else
            {
                if (login.HasId) Enter(login with { IsKept = true });
                error = new CVAuthUpgradeFromAnonymousException(login.Data);
            }

            return (error is null, error);
        });
    }

    public override bool IsAnonymous() => _loggedIntoAnonymousDod;

    public override int GetSubproviderCount() => GetAvailableSubproviderNames().Count;

    public override List<string> GetAvailableSubproviderNames() => ["google", "gamecenter", "xbl", "psn", "dod"];

    public void ClearPlayerPrefs()
    {
        _loggedIntoAnonymousDod = false;
        Forget();
    }

    public string GetPlatformString() => Application.PlatformName.ToLowerInvariant() is var name and ("android" or "ios") ? name : "";

    private protected override void SaveLogin() => Save(UserId, AccessToken, RefreshToken, _subproviderName, LastAlias);

    private void Save(string id, string accessToken, string refreshToken, string subprovider, string alias)
    {
        Preferences.SetInt(AnonymousKey, _loggedIntoAnonymousDod ? 1 : 0);
        Save([new(IdKey, id), new(SubproviderKey, subprovider), new(AliasKey, alias)],
            [new(AccessTokenKey, accessToken), new(RefreshTokenKey, refreshToken)]);
    }

    private void Forget()
    {
        (UserId, AccessToken, RefreshToken, _subproviderName, LastAlias) = ("", "", "", "", "");
        SaveLogin();
    }

    private void Enter(UmbrellaLogin login)
    {
        (UserId, AccessToken, RefreshToken, _subproviderName) = (login.UmbrellaId, login.AccessToken, login.RefreshToken, login.Subprovider);
        _loggedIntoAnonymousDod = false;
        // The next start must not return to the player before this one.
        if (login.IsKept) SaveLogin();
        else Save("", "", "", "", "");
    }

    /// <summary>The login that the device has, or else one that asks for nothing.</summary>
    private async Task<Answer> GoOn(Attempt attempt)
    {
        if (HasLogin) return await Verify(attempt);
        if (!_loggedIntoAnonymousDod && (await Ask(attempt, "google")).Error is null)
        {
            (UmbrellaLogin? login, Exception? error) = await LogInWithGoogleCode(attempt);
            if (login is not null) Enter(login);
            return (login?.Data, error);
        }

        Answer answer = await Ask(attempt, "dod", new() { ["anonymous"] = true });
        if (answer.Error is not null) return answer;
        _loggedIntoAnonymousDod = true;
        SaveLogin();
        return answer;
    }
}
