/*
 * Signs players in at an account service that answers in JSON, on top of the requests, token
 * refresh and storage of CVAuthService. Initialize brings back the id and both tokens from the
 * preferences, and Authenticate verifies them, creates an anonymous account or sends a password. A
 * new login goes through TakeLogin, which sets the fields and the account type and then saves. The
 * account type isn't saved, so it is unknown until the service has answered.
 */
using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using Stage.Device;
using Answer = (CV.Auth.CVProviderAuthData? Data, System.Exception? Error);
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <summary>An account service with anonymous players, and with those who have an e-mail address and a password.</summary>
public class CVAuthDod : CVAuthService
{
    private const int UnverifiedEmail = 225000;

    private const string IdKey = "CVAuthDod_DodID", AccessTokenKey = "CVAuthDod_AccessToken", RefreshTokenKey = "CVAuthDod_RefreshToken";

    private AccountType _accountType;

    public override string Name => "dod";

    private protected override string VerifyPath => $"/v1.0/users/{Escape(UserId)}/?client={Escape(ClientId)}";

    /// <summary>
    /// Built at each access, so it carries the current refresh token. A refresh replaces only the
    /// access token; this one stays in use.
    /// </summary>
    private protected override (string, Table) RefreshRequest => ($"/v1.0/tokens/?client={Escape(ClientId)}",
        new() { ["grantType"] = "refresh_token", ["clientSecret"] = "", ["refreshToken"] = RefreshToken });

    public override void Initialize(Dictionary<string, object?>? config, ILogger? logger)
    {
        // A token that can't be revealed reads as empty. Without an access token HasLogin is
        // false, and Authenticate goes on as if the device had no login.
        base.Initialize(config, logger);
        (UserId, AccessToken, RefreshToken) = (Preferences.GetText(IdKey), ReadSecret(AccessTokenKey), ReadSecret(RefreshTokenKey));
    }

    /// <param name="providerSettings">
    /// "relogin" begins anew: with "anonymous" as another player, or else with "email" and "password". Without it the login goes on that
    /// the device has; "anonymous" then says what to do where there is none.
    /// </param>
    /// <param name="callback">Gets the player or an error.</param>
    public override void Authenticate(Dictionary<string, object?>? providerSettings, Action<CVProviderAuthData?, Exception?>? callback)
    {
        bool isRelogin = providerSettings.GetOrDefault("relogin") is true;
        Begin(callback, async attempt =>
        {
            // A failed check ends here with its error, even with "anonymous" set. Falling through
            // would replace the player's account with a new one whenever the service can't be
            // reached.
            if (!isRelogin && HasLogin) return await Verify(attempt);
            if (providerSettings.GetOrDefault("anonymous") is true) return await CreateAnonymousAccount(attempt);
            if (!isRelogin) return (null, new CVAuthUnableToAutoLoginException());
            return await AuthenticateWithPassword(attempt, Text(providerSettings, "email"), Text(providerSettings, "password"));
        });
    }

    /// <summary>
    /// Forgets the account type and stops the attempt under way, but keeps id and tokens: a later
    /// Authenticate without "relogin" verifies them again.
    /// </summary>
    public override void Reset()
    {
        _accountType = AccountType.Unknown;
        EndLogin();
    }

    /// <summary>
    /// An unknown type counts as anonymous, so this is true before the first answer even if the
    /// device has a full account's login.
    /// </summary>
    public override bool IsAnonymous() => _accountType is AccountType.Unknown or AccountType.Anonymous;

    public string GetRefreshToken() => RefreshToken;

    /// <summary>
    /// Also called by the base class after a refresh. The id is stored as plain text, the tokens
    /// only protected.
    /// </summary>
    private protected override void SaveLogin() =>
        Save([new(IdKey, UserId)], [new(AccessTokenKey, AccessToken), new(RefreshTokenKey, RefreshToken)]);

    private protected override void TakeUser(Table? data) => _accountType = Text(data, "accountType") switch
    {
        "anonymous" => AccountType.Anonymous,
        "half" => AccountType.Half,
        "full" => AccountType.Full,
        _ => AccountType.Unknown,
    };

    private async Task<Answer> CreateAnonymousAccount(Attempt attempt)
    {
        Logger?.Log(LogSeverity.Normal, "CreateAnonymousAccount");
        return TakeLogin(await Send(attempt, "POST", $"/v1.0/users/?client={Escape(ClientId)}",
            new() { ["accountType"] = "anonymous", ["autogenerateUsername"] = true, ["autogeneratePassword"] = true }));
    }

    private async Task<Answer> AuthenticateWithPassword(Attempt attempt, string? email, string? password)
    {
        if (email is null || password is null)
            return (null, new CVAuthInvalidActionException("""Must provide both "email" and "password" fields"""));
        Logger?.Log(LogSeverity.Normal, "AuthenticateWithPassword");
        ServiceReply reply = await Send(attempt, "POST", $"/v1.0/auth/?client={Escape(ClientId)}",
            new() { ["grantType"] = "password", ["email"] = email, ["password"] = password });
        // Checked before TakeLogin, which would pass on the service's general error instead of the
        // one that asks for verification.
        return reply.Code == UnverifiedEmail ? (null, new CVAuthVerifyEmailException()) : TakeLogin(reply);
    }

    /// <summary>An answer without a whole login leaves the one that is there.</summary>
    private Answer TakeLogin(ServiceReply reply)
    {
        if (reply.Error is not null) return (null, reply.Error);
        if (reply.ReadLogin("dodID", reply.Data.GetOrDefault("tokens")) is not { } login) return (null, ServiceReply.WithoutTokens);
        (UserId, AccessToken, RefreshToken) = login;
        TakeUser(reply.Data);
        SaveLogin();
        return (GetProviderAuthData(), null);
    }

    private enum AccountType
    {
        Unknown,
        Anonymous,
        Half,
        Full,
    }
}
