/*
 * Signs the player in at a chosen subprovider and turns the answer into an `UmbrellaLogin`, or
 * adds such a login to the current user. `SignIn` picks the way: most ways end in `LogIn`, which
 * trades a provider's proof for the service's id and tokens, while "dod" gives a login without an
 * id. Expected failures travel back as the second half of a pair, so callers test the first half
 * for null. `Authenticate`, `GoOn` and `AddSubproviderBinding` decide whether a login is entered,
 * and `Link` needs a current login because its address contains the user's id.
 */
using System;
using System.Globalization;
using System.Text;
using System.Threading.Tasks;
using CV.Core;
using Stage;
using Answer = (CV.Auth.CVProviderAuthData? Data, System.Exception? Error);
using SignedIn = (CV.Auth.UmbrellaLogin? Login, System.Exception? Error);
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <remarks>The ways to sign in. None changes the login that the device has.</remarks>
public partial class CVAuthUmbrella
{
    /// <summary>The service's own name for a provider.</summary>
    public static string ConvertProviderNameToUmbrellaName(string name) => name == "google" ? "googleplay" : name;

    /// <summary>
    /// An unregistered provider gives an error in the pair instead of an exception, so callers
    /// handle it like a failed sign-in.
    /// </summary>
    private static async Task<Answer> Ask(Attempt attempt, string provider, Table? settings = null) =>
        CVAuth.GetAuthProvider(provider) is { } found
            ? await attempt.Ask<CVProviderAuthData>(answer => found.Authenticate(settings ?? [], answer))
            : (null, new CVAuthInvalidActionException($"There is no login provider {provider}."));

    private async Task<SignedIn> SignIn(Attempt attempt, Table settings)
    {
        CVProviderAuthData? user;
        Exception? error;
        switch (settings.GetOrDefault(CVAuth.SubproviderString))
        {
            // Matching these constants proves that the value is a string, which the cast below
            // relies on.
            case "xbl" or "psn":
                return await SignInWithBrowser(attempt, (string)settings[CVAuth.SubproviderString]!);
            case "google":
                (_, error) = await Ask(attempt, "google");
                // The player's data is dropped: only success counts, because the server code is
                // fetched from the provider afterwards.
                return error is null ? await LogInWithGoogleCode(attempt) : (null, error);
            case "gamecenter":
                (user, error) = await Ask(attempt, "gamecenter");
                if (user is null) return (null, error);
                // Changes the property only; writing it to the preferences is left to `SaveLogin`.
                LastAlias = user.authname ?? "";
                return await LogInWithTokens(attempt, "gamecenter", ConvertGameCenterAuthDataToUmbrellaBody(user));
            case "dod":
                (user, error) = await Ask(attempt, "dod", new()
                {
                    ["email"] = settings.GetOrDefault("email"), ["password"] = settings.GetOrDefault("password"),
                    ["relogin"] = settings.GetOrDefault("relogin") is true,
                });
                // This login has no id, so `Authenticate` returns its data without entering it,
                // and `Link` takes its tokens from "dod".
                return (user is null ? null : new UmbrellaLogin(user), error);
            // Also matches null, so a binding without a "subprovider" ends here.
            case var unknown:
                return (null, new CVAuthInvalidActionException($"Unknown subprovider {unknown}"));
        }
    }

    private Task<SignedIn> LogInWithGoogleCode(Attempt attempt) => LogInWithTokens(attempt, "google",
        new() { ["authorizationCode"] = (CVAuth.GetAuthProvider("google") as CVAuthGoogle)?.GetServerAuthCode() });

    private Task<SignedIn> LogInWithTokens(Attempt attempt, string subprovider, Table body)
    {
        // The converted name goes into both the address and the login: "google" becomes
        // "googleplay" in each, and `Link` later sends it as the identity.
        string name = ConvertProviderNameToUmbrellaName(subprovider);
        return LogIn(attempt, $"/v1.0/tokens/{name}/?client={Escape(ClientId)}", body, name, isKept: false);
    }

    private async Task<SignedIn> LogIn(Attempt attempt, string path, Table body, string subprovider, bool isKept)
    {
        ServiceReply reply = await Send(attempt, "POST", path, body);
        if (reply.Error is not null) return (null, reply.Error);
        // The pattern doesn't match null, so a reply from which no login can be read becomes an
        // error here.
        if (reply.ReadLogin("umbrellaID", reply.Data) is not var (id, access, refresh)) return (null, ServiceReply.WithoutTokens);
        return (new UmbrellaLogin(DataOf(id, access), id, access, refresh, subprovider, isKept), null);
    }

    /// <returns>The error; null after a success.</returns>
    private async Task<Exception?> Link(Attempt attempt, UmbrellaLogin login)
    {
        if (!HasLogin) return new InvalidOperationException("There is no umbrella login that another one could be added to.");
        (string? identity, string? refreshToken, string? accessToken) = (login.Subprovider, login.RefreshToken, login.AccessToken);
        // Without an id the identity is the player's uuid, not a subprovider's name. The refresh
        // token then comes from the "dod" provider, and the access token from the "token" field of
        // the JSON in the player's data.
        if (!login.HasId)
        {
            (identity, refreshToken) = (login.Data.uuid, (CVAuth.GetAuthProvider("dod") as CVAuthDod)?.GetRefreshToken());
            accessToken = Text(Json.Read(login.Data.token ?? "null"), "token");
            if (accessToken is null) Logger?.Log(LogSeverity.Error, "Failed to find the token in the dodAuthData");
        }

        Logger?.Log(LogSeverity.Normal, login.HasId ? "LinkAccountToUmbrella" : "LinkDodAccountToUmbrella");
        // For a "googleplay" login the part after "dod" is "googleplay"; for a "dod" player with
        // uuid 42 it is "42".
        string path = $"/v1.0/users/{Escape(UserId)}/dod/{Escape(identity)}/tokens/?client={Escape(ClientId)}";
        ServiceReply reply = await Send(attempt, "PUT", path, new() { ["refreshToken"] = refreshToken, ["accessToken"] = accessToken }, isForUser: true);
        return reply.Error;
    }

    private static Table ConvertGameCenterAuthDataToUmbrellaBody(CVProviderAuthData user)
    {
        // The provider's token is base64 around UTF-8 JSON; text that isn't base64 throws a
        // `FormatException`.
        object? token = Json.Read(Encoding.UTF8.GetString(Convert.FromBase64String(user.token ?? "")));
        string? time = Text(token, "timestamp");
        // The time is hexadecimal without a "0x" prefix: "18F" gives 399. Where parsing fails,
        // `timestamp` is 0, and the body is still built with it.
        if (!ulong.TryParse(time, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out ulong timestamp))
            Log.Error($"ConvertGameCenterAuthDataToUmbrellaBody. Could not parse timestamp value into a UInt64.  Raw: {time}");
        // Names change their case on the way: "publicKeyUrl" is sent as "publicKeyURL", and
        // "bundleId" as "bundleID".
        return new()
        {
            ["tokens"] = new Table
            {
                ["playerID"] = user.uuid, ["publicKeyURL"] = Text(token, "publicKeyUrl"), ["signature"] = Text(token, "signature"),
                ["salt"] = Text(token, "salt"), ["timestamp"] = timestamp, ["bundleID"] = Text(token, "bundleId"),
            },
        };
    }
}

/// <param name="Data">The player's data at the provider.</param>
/// <param name="UmbrellaId">Empty, like what follows, for a user who has none.</param>
/// <param name="AccessToken">A secret.</param>
/// <param name="RefreshToken">A secret.</param>
/// <param name="Subprovider">How the player signed in, as the service calls it.</param>
/// <param name="IsKept">Whether the next start goes on with it.</param>
internal sealed record UmbrellaLogin(
    CVProviderAuthData Data, string UmbrellaId = "", string AccessToken = "", string RefreshToken = "", string Subprovider = "", bool IsKept = false)
{
    /// <summary>
    /// Tells the service's own logins from plain "dod" ones; `Enter` is called only where this is
    /// true.
    /// </summary>
    public bool HasId => UmbrellaId.Length > 0;
}
