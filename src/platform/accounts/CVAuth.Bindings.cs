using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using Login = (CV.Auth.CVLocalAuthData? Record, System.Exception? Error);
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <remarks>Further ways into an account, and what happens when one already leads to another account.</remarks>
public static partial class CVAuth
{
    /// <summary>Lets the player choose another user of the current provider, who leads to the same account then.</summary>
    /// <param name="providerSettings">Settings for the provider, which may change them.</param>
    /// <param name="callback">
    /// Gets an error, or whether an anonymous user became a known one. After a conflict the user is held back: the player decides between
    /// <see cref="ResolveConflictAssignBindingToCurrentAccount"/> and <see cref="ResolveConflictSwitchAccounts"/>.
    /// </param>
    public static void AddBindingToAccount(Table? providerSettings, Action<bool, Exception?> callback)
    {
        if (Now.Provider is not { } provider) callback(false, Missing("login provider"));
        else if (CurrentLogin is null) callback(false, Missing("account that the player has logged in to"));
        else Run(attempt => AddBinding(attempt, provider, providerSettings), callback);
    }

    /// <summary>The user who was held back leads to the player's account from now on, which takes over what the other account has.</summary>
    public static void ResolveConflictAssignBindingToCurrentAccount(Action<Exception?> callback)
    {
        if (Now.HeldBack is not var (user, _)) callback(Missing("login that was held back"));
        else if (CurrentLogin is not { } account) callback(Missing("account that the player has logged in to"));
        else Run(attempt => CreateAuthProviderBinding(attempt, account, user, merge: true), (_, error) => callback(error));
    }

    /// <summary>The player goes on with the other account.</summary>
    public static void ResolveConflictSwitchAccounts(Table? providerSettings, Action<Exception?> callback)
    {
        if (Now.Provider is not { } provider)
        {
            callback(Missing("login provider"));
            return;
        }

        (providerSettings ??= [])["relogin"] = true;
        Run(attempt => LogIn(attempt, provider, providerSettings), (_, error) => callback(error));
    }

    private static CVLocalAuthData? CurrentLogin => Now.Logins.Get(Now.LoginKey);

    private static async Task<(bool IsUpgraded, Exception? Error)> AddBinding(Attempt attempt, ICVAuthProvider provider, Table? settings)
    {
        (bool isBound, Exception? error) = await attempt.Ask<bool>(answer =>
            provider.AddSubproviderBinding(settings, () => answer(true, null), problem => answer(false, problem)));
        switch (error)
        {
            case null when isBound:
                return (false, null);
            case null:
                const string problem = "AddBindingToAccount failed with no exception.  An Exception should always be returned.";
                Now.Logger?.Log(LogSeverity.Error, problem);
                return (false, new InvalidOperationException(problem));
            case CVAuthConflictException:
                (settings ??= [])["relogin"] = true;
                (CVProviderAuthData? user, error) = await Ask(attempt, provider, settings);
                return (false, error ?? await BindToCurrentAccount(attempt, user!));
            case CVAuthUpgradeFromAnonymousException upgrade:
                error = await BindToCurrentAccount(attempt, upgrade.AuthData);
                // The provider has left the anonymous user behind. As a guest's the account is found again, and bound to the next user.
                if (error is not null && Now.Logins.Get(ProviderKeyGuest) is null) Now.Logins.Set(ProviderKeyGuest, CurrentLogin);
                return (error is null, error);
            default:
                return (false, error);
        }
    }

    private static async Task<Exception?> BindToCurrentAccount(Attempt attempt, CVProviderAuthData user)
    {
        if (CurrentLogin is not { } account) return Missing("account that the player has logged in to");
        Exception? error = (await CreateAuthProviderBinding(attempt, account, user, merge: false)).Error;
        if (error is CVAuthConflictException or CVAuthExistingBindingException) Now.HeldBack = (user, account.cvid!);
        return error;
    }

    private static async Task<Login> CreateAuthProviderBinding(Attempt attempt, CVLocalAuthData account, CVProviderAuthData binding, bool merge)
    {
        var fields = new Table { ["auth"] = account.ToJson(), ["binding"] = binding.ToJson() };
        if (merge) fields["merge"] = "true";
        (Table? reply, Exception? error) = await Ask(attempt, "create_auth_binding", fields);
        if (error is not null) return (null, error);
        string? token = CVLocalAuthData.FromData(reply).token;
        var record = new CVLocalAuthData
        {
            cvid = account.cvid, token = string.IsNullOrEmpty(token) ? account.token : token,
            provider = binding.provider, providerUUID = binding.uuid,
        };
        if (reply is null || !record.IsValid) return (null, new CVAuthServerConnectionException("The server sent back invalid data"));
        if (merge) Now.HeldBack = null;
        Now.Logins.Bind(KeyOf(binding), record);
        return (Enter(attempt, KeyOf(binding), record), null);
    }
}
