/*
 * Asks the account server for a new guest account and hands its id and token to the callback as
 * provider data. `Authenticate` runs the request inside an `Attempt`, and `Read` turns the
 * response into either data or an error.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Server;

namespace CV.Auth;

/// <summary>Makes accounts for players who have none. The login to such an account is kept by <see cref="CVAuth"/>.</summary>
public class CVGuestAuthProvider : CVAuthProvider
{
    internal const string ProviderName = "cvguest";

    private static readonly (string, string) _missing =
        ("CVGuestAuthProvider is missing a server url", "CVGuestAuthProvider is missing a client id");

    /// <summary>
    /// Made by `Initialize`, or by the first `Authenticate` if that comes earlier.
    /// </summary>
    private ICVHttpClient? _client;

    public override string Name => ProviderName;

    public override void Initialize(Dictionary<string, object?>? config, ILogger? logger)
    {
        base.Initialize(config, logger);
        _client = CVNetworking.CreateHttpClient();
    }

    /// <summary>Each call makes another account.</summary>
    public override void Authenticate(Dictionary<string, object?>? providerSettings, Action<CVProviderAuthData?, Exception?>? callback)
    {
        var login = new Attempt<CVProviderAuthData>(callback);
        login.Run(async attempt =>
        {
            (CVHttpResponse? response, Exception? error) = await AccountServer.Send(
                attempt, _client ??= CVNetworking.CreateHttpClient(), () => AccountServer.Ask(Config, "create_guest_account", _missing));
            // `Read` gets the response only when there was no error, which is what the `!` relies
            // on.
            return error is null ? Read(response!) : (null, error);
        });
    }

    public override bool IsAnonymous() => true;

    private static (CVProviderAuthData?, Exception?) Read(CVHttpResponse response)
    {
        (object? value, Exception? error) = AccountServer.Read(response);
        if (error is not null) return (null, error);
        // Null when the answer isn't a JSON object; the lines below then work with a null table.
        var reply = value as Dictionary<string, object?>;
        CVLocalAuthData account = CVLocalAuthData.FromData(reply);
        var data = new CVProviderAuthData { provider = ProviderName, uuid = account.cvid, token = account.token };
        // Validity is tested first, so an "error" field counts only when the account is unusable.
        // Its text then becomes an unauthorized exception; without one the error is a general one.
        if (data.IsValid) return (data, null);
        return (null, reply.GetOrDefault("error") is { } problem
            ? new CVAuthUnauthorizedException((string)problem)
            : new Exception("Server returned invalid auth data"));
    }
}
