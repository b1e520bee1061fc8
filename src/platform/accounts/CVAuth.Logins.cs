using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using CV.Config;
using CV.Core;
using CV.Server;
using Login = (CV.Auth.CVLocalAuthData? Record, System.Exception? Error);
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <remarks>From a user of a provider, or a guest, to an account.</remarks>
public static partial class CVAuth
{
    /// <inheritdoc cref="Authenticate(ICVAuthProvider, Dictionary{string, object}, Action{CVLocalAuthData, Exception})"/>
    public static void Authenticate(Action<CVLocalAuthData?, Exception?> callback) => Authenticate(null as Table, callback);

    /// <inheritdoc cref="Authenticate(ICVAuthProvider, Dictionary{string, object}, Action{CVLocalAuthData, Exception})"/>
    public static void Authenticate(Table? providerSettings, Action<CVLocalAuthData?, Exception?> callback) =>
        Authenticate(Now.Provider, providerSettings, callback);

    /// <inheritdoc cref="Authenticate(ICVAuthProvider, Dictionary{string, object}, Action{CVLocalAuthData, Exception})"/>
    public static void Authenticate(string? providerName, Table? providerSettings, Action<CVLocalAuthData?, Exception?> callback)
    {
        if (string.IsNullOrEmpty(providerName))
        {
            Stage.Log.Info("Missing Provider name 1");
            callback(null, new ArgumentNullException("provider"));
        }
        else if (Now.Providers.TryGetValue(providerName, out ICVAuthProvider? provider)) Authenticate(provider, providerSettings, callback);
        else callback(null, new ArgumentException($"{providerName} is not a valid provider"));
    }

    /// <param name="provider">Without one there is neither a login nor an error.</param>
    /// <param name="providerSettings">Settings for the provider, which may change them.</param>
    /// <param name="callback">Gets the login or an error; both, when a login that the device has can't be checked.</param>
    public static void Authenticate(ICVAuthProvider? provider, Table? providerSettings, Action<CVLocalAuthData?, Exception?> callback)
    {
        if (provider is null) callback(null, null);
        else Run(attempt => LogIn(attempt, provider, providerSettings), callback);
    }

    /// <summary>Begins with another account. Until there is one, the device keeps its logins.</summary>
    public static void NewAccount(Action<Exception?>? callback)
    {
        if (Now.Provider is not { } provider)
        {
            callback?.Invoke(Missing("login provider"));
            return;
        }

        (bool wasRelogin, ProviderKey? formerKey) = (Now.Relogin, Now.LoginKey);
        Now.Relogin = true;
        Now.Logins.BeginAnew();
        List<Attempt> ended = Now.TakeAttempts();
        Run(async attempt =>
        {
            Login login = await LogIn(attempt, provider, new() { [SubproviderString] = "anonymous" });
            Now.Logins.EndAnew(hasWorked: login.Error is null);
            if (login.Error is not null) (Now.Relogin, Now.LoginKey) = (Now.Relogin && wasRelogin, formerKey);
            return login;
        }, (_, error) => callback?.Invoke(error));
        ended.ForEach(static attempt => attempt.Cancel(new OperationCanceledException("The player begins with a new account.")));
    }

    /// <summary>Asks the server of the accounts. The callback gets its answer, if that is an object, or an error.</summary>
    /// <exception cref="InvalidOperationException">The settings don't name the server or the program.</exception>
    public static void RunServerCommand(string cmd, Table requestData, Action<object?, Exception?> callback)
    {
        State now = Now;
        CVHttpRequest request = AccountServer.Ask(
            now.Config ?? new BuildConfig(), cmd, ("CVAuth config is missing a server url", "CVAuth is missing a client id"),
            requestData.Select(static field => KeyValuePair.Create(field.Key, $"{field.Value}")));
        now.Client!.StartRequest(request, (_, response) =>
        {
            (object? value, Exception? error) = AccountServer.Read(response);
            var reply = value as Table;
            if (reply.GetOrDefault("error") is { } problem)
            {
                string text = problem as string ?? Json.Write(problem);
                if (text == "ExistingAuthBinding") now.ConflictData = reply;
                (reply, error) = (null, text switch
                {
                    "Unauthorized" => new CVAuthUnauthorizedException(text),
                    "UnboundProviderUUID" => new CVAuthUnboundProviderException(text),
                    "ExistingAuthBinding" => new CVAuthExistingBindingException(text),
                    _ => new CVAuthServerConnectionException(text),
                });
            }

            callback(reply, error);
        });
    }

    /// <summary>Does something that <see cref="Logout"/> and <see cref="Cleanup"/> can end.</summary>
    private static void Run<T>(Func<Attempt, Task<(T? Value, Exception? Error)>> work, Action<T?, Exception?> callback)
    {
        var attempt = new Attempt<T>(callback);
        Now.Attempts.RemoveAll(static former => former.IsOver);
        Now.Attempts.Add(attempt);
        attempt.Run(work);
    }

    private static InvalidOperationException Missing(string what) => new($"There is no {what}.");

    private static Task<(Table? Reply, Exception? Error)> Ask(Attempt attempt, string command, Table fields) =>
        attempt.Ask<Table>(answer => RunServerCommand(command, fields, (reply, error) => answer((Table?)reply, error)));

    private static Task<(CVProviderAuthData? Data, Exception? Error)> Ask(Attempt attempt, ICVAuthProvider provider, Table? settings) =>
        attempt.Ask<CVProviderAuthData>(answer => provider.Authenticate(settings, answer));

    private static async Task<Login> LogIn(Attempt attempt, ICVAuthProvider provider, Table? settings)
    {
        if (provider == Now.Guest) return CallbackWrapper(await LoginToGuestAccount(attempt, null));
        if (Relogin) (settings ??= [])["relogin"] = true;
        (CVProviderAuthData? data, Exception? error) = await Ask(attempt, provider, settings);
        Relogin = false;
        if (error is CVAuthProviderDisabledException) return CallbackWrapper(await LoginToGuestAccount(attempt, null));
        if (error is not null) return (null, error);
        return CallbackWrapper(data is null ? default : await LoginWithProviderAuthData(attempt, provider, data, useDeviceAuth: true));
    }

    private static Login CallbackWrapper(Login login)
    {
        if (login.Error is not null) return login;
        if (login.Record is null) return (null, new InvalidOperationException("authData cannot be null"));
        if (login.Record.provider is { Length: > 0 } name && Now.Providers.ContainsKey(name)) SaveLastUsedProvider(name);
        return login;
    }

    private static async Task<Login> LoginWithProviderAuthData(
        Attempt attempt, ICVAuthProvider provider, CVProviderAuthData data, bool useDeviceAuth)
    {
        var key = new ProviderKey(provider.Name, data.uuid);
        if (useDeviceAuth && Now.Logins.Get(key) is { } known && known.providerUUID == data.uuid)
        {
            Exception? refusal = await LoginWithDeviceAuth(attempt, known);
            if (refusal is not CVAuthUnauthorizedException) return (Enter(attempt, key, known), refusal);
        }

        Now.Logins.Set(key, null);
        if (data.token is null)
        {
            (data.token, Exception? problem) = await attempt.Ask<string>(provider.GetVerificationToken);
            if (problem is not null) return (null, problem);
            if (string.IsNullOrEmpty(data.token)) return (null, new Exception("Provider must return a non null verification token"));
        }

        (Table? reply, Exception? error) = await Ask(attempt, "authenticate", new() { ["auth"] = data.ToJson() });
        if (error is CVAuthUnboundProviderException) return await LoginToGuestAccount(attempt, data);
        if (error is not null) return (null, error);
        CVLocalAuthData record = CVLocalAuthData.FromData(reply);
        (record.provider, record.providerUUID) = (data.provider, data.uuid);
        if (!record.IsValid) return (null, new CVAuthServerConnectionException("Data returned from the server is invalid"));
        Now.Logins.Set(key, record);
        return (Enter(attempt, key, record), null);
    }

    private static async Task<Exception?> LoginWithDeviceAuth(Attempt attempt, CVLocalAuthData deviceAuth) => deviceAuth.IsValid
        ? (await Ask(attempt, "authenticate", new() { ["auth"] = deviceAuth.ToJson() })).Error
        : new ArgumentException("Device auth is not valid");

    /// <param name="attempt">The attempt that this request belongs to.</param>
    /// <param name="providerAuth">A user who gets the guest's account.</param>
    private static async Task<Login> LoginToGuestAccount(Attempt attempt, CVProviderAuthData? providerAuth)
    {
        // The next login ends those from before a reset wherever they are, so that they would never give the turn back.
        SemaphoreSlim turn = attempt.IsMuted ? new(1) : Now.GuestTurn;
        bool isFirst = turn.Wait(0);
        if (!isFirst)
        {
            await attempt.Ask<bool>(async answer =>
            {
                await turn.WaitAsync();
                answer(true, null);
            });
        }

        try
        {
            // The login before may have been one of the same user.
            if (!isFirst && providerAuth is not null && Now.Logins.Get(KeyOf(providerAuth)) is { } bound)
                return (Enter(attempt, KeyOf(providerAuth), bound), null);
            (CVLocalAuthData? guest, Exception? error) = await FindGuestAccount(attempt);
            if (error is not null) return (null, error);
            Enter(attempt, ProviderKeyGuest, guest!);
            return providerAuth is null ? (guest, null) : await CreateAuthProviderBinding(attempt, guest!, providerAuth, merge: false);
        }
        finally
        {
            turn.Release();
        }
    }

    /// <summary>The device's guest, or a new one where there is none that the server knows.</summary>
    private static async Task<Login> FindGuestAccount(Attempt attempt)
    {
        if (Now.Logins.Get(ProviderKeyGuest) is { } known)
        {
            Exception? refusal = await LoginWithDeviceAuth(attempt, known);
            if (refusal is not CVAuthUnauthorizedException) return (known, refusal);
            Now.Logins.Set(ProviderKeyGuest, null);
        }

        (CVProviderAuthData? data, Exception? error) = await Ask(attempt, Now.Guest, null);
        if (error is not null) return (null, error);
        var guest = new CVLocalAuthData { cvid = data!.uuid, token = data.token, provider = data.provider, providerUUID = data.uuid };
        Now.Logins.Set(ProviderKeyGuest, guest);
        return (guest, null);
    }

    private static ProviderKey KeyOf(CVProviderAuthData user) => new(user.provider, user.uuid);

    /// <summary>The player plays with this account from now on.</summary>
    private static CVLocalAuthData Enter(Attempt attempt, ProviderKey key, CVLocalAuthData record)
    {
        // A login from before a reset may still be under way: it would take this one's place.
        if (!attempt.IsMuted) Now.Attempts.FindAll(static former => former.IsMuted).ForEach(static former => former.Cancel(null));
        Now.LoginKey = key;
        Now.Logins.CatchUp();
        // The user who was held back was meant for another player's account.
        if (Now.HeldBack?.Account != record.cvid) Now.HeldBack = null;
        return record;
    }
}
