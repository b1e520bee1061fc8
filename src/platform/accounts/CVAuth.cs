using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Threading;
using CV.Config;
using CV.Core;
using CV.Server;
using Stage;
using Stage.Device;
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <summary>
/// Signs players in: a provider says who the player is, the studio's server which account that is. Used on the main thread. Callbacks
/// may come before a call returns.
/// </summary>
public static partial class CVAuth
{
    /// <summary>The setting that names a provider's provider.</summary>
    public const string SubproviderString = "subprovider";

    private const string NoProvider = "none", LastUsedProvider = "CVAuth_LastUsedProvider";

    private static readonly ConditionalWeakTable<Stage.Engine, State> _states = [];

    public static string CachedAuthDataPath => $"{Application.PersistentFolder}/cvauth_providers.json";

    /// <summary>Guests are known by their provider alone.</summary>
    public static ProviderKey ProviderKeyGuest { get; } = new(CVGuestAuthProvider.ProviderName, "");

    /// <summary>Whether the next provider has to ask the player again, in place of going on with what it knows.</summary>
    public static bool Relogin { get => Now.Relogin; set => Now.Relogin = value; }

    /// <summary>The state ends with the engine.</summary>
    private static State Now => _states.GetValue(Stage.Engine.Current, static _ => new State());

    public static void Initialize(Table? config, ILogger? logger)
    {
        State now = Now;
        (now.Logger, now.Client, now.Config) = (logger, CVNetworking.CreateHttpClient(), new BuildConfig(config));
        WarnOfOpenAddress(now.Config.GetValue<string>("serverUrl", null));
        // A cleanup takes them, too.
        now.Providers.TryAdd(NoProvider, null);
        now.Providers.TryAdd(now.Guest.Name, now.Guest);
        foreach ((string name, ICVAuthProvider? provider) in now.Providers.ToArray()) provider?.Initialize(SectionOf(name), logger);

        string? chosen = GetLastUsedProvider();
        if (string.IsNullOrEmpty(chosen))
        {
            chosen = now.Config.GetValue<string>("defaultProvider", null);
            Log.Info($"CVAuth.Initialize no last used provider, so reading from app config: {chosen}");
        }

        if (string.IsNullOrEmpty(chosen)) Log.Info("CVAuth.Initialize called with no providerName");
        else SetAuthProvider(chosen);
        now.Logins = new CachedAuthData(CachedAuthDataPath);
        now.Logins.Load();
    }

    /// <summary>Whether the settings say who is asking. They may still name no server.</summary>
    public static bool IsConfigValid() => Now.Config is { } config
        && Array.TrueForAll(["client", "version", "platform"], key => !string.IsNullOrEmpty(config.GetValue<string>(key, null)));

    public static void RegisterAuthProvider<T>() where T : ICVAuthProvider, new() => RegisterAuthProvider(new T());

    /// <summary>Takes the place of a provider with the same name.</summary>
    public static void RegisterAuthProvider(ICVAuthProvider provider)
    {
        ArgumentNullException.ThrowIfNull(provider);
        if (Now.Config is not null) provider.Initialize(SectionOf(provider.Name), Now.Logger);
        Now.Providers[provider.Name] = provider;
    }

    /// <returns>False for an unknown name, which leaves no provider.</returns>
    public static bool SetAuthProvider(string providerName)
    {
        bool isKnown = Now.Providers.TryGetValue(providerName, out ICVAuthProvider? provider);
        Now.Provider = provider;
        if (!isKnown) Log.Info($"Could not find provider named {providerName}");
        return isKnown;
    }

    public static ICVAuthProvider? GetCurrentAuthProvider() => Now.Provider;

    public static ICVAuthProvider? GetAuthProvider(string providerName) => Now.Providers.GetOrDefault(providerName);

    public static string? GetLastUsedProvider() => Preferences.Has(LastUsedProvider) ? Preferences.GetText(LastUsedProvider) : null;

    public static void SaveLastUsedProvider(string providerName) => Preferences.SetText(LastUsedProvider, providerName);

    /// <summary>The login that the device has for a user. Any guest's key finds the device's guest.</summary>
    public static CVLocalAuthData? GetCachedAuthData(ProviderKey key) => Now.Logins.Get(key);

    /// <inheritdoc cref="GetCachedAuthData(ProviderKey)"/>
    public static CVLocalAuthData? GetCachedAuthData(string providerName, string providerUUID) =>
        GetCachedAuthData(new ProviderKey(providerName, providerUUID));

    /// <summary>Keeps a login. Without a valid one it removes the old one; for a guest's key all guests.</summary>
    public static void SetCachedAuthData(ProviderKey key, CVLocalAuthData? record) => Now.Logins.Set(key, record);

    /// <inheritdoc cref="SetCachedAuthData(ProviderKey, CVLocalAuthData)"/>
    public static void SetCachedAuthData(string providerName, string providerUUID, CVLocalAuthData? record) =>
        SetCachedAuthData(new ProviderKey(providerName, providerUUID), record);

    /// <summary>The device forgets its logins. Those that are under way go on.</summary>
    public static void DeleteCachedAuthData() => Now.Logins.Clear();

    public static void LoadCachedAuthData() => Now.Logins.Load();

    public static void SaveCachedAuthData() => Now.Logins.Save();

    /// <summary>The server's whole answer when a user had another account already.</summary>
    public static Table? GetConflictData() => Now.ConflictData;

    /// <summary>
    /// The program begins anew; the device keeps its logins. Those that are under way go on, so that no account is lost, but their callers
    /// are gone, and the next login neither waits for them nor can be undone by them.
    /// </summary>
    public static void Reset()
    {
        Now.Attempts.ForEach(static attempt => attempt.Mute());
        Now.GuestTurn = new SemaphoreSlim(1);
        ResetProviders();
        (Now.HeldBack, Now.LoginKey) = (null, null);
    }

    public static void ResetProviders() => Now.Provider?.Reset();

    /// <summary>The device forgets its logins. Those that are under way end with an <see cref="OperationCanceledException"/>.</summary>
    public static void Logout()
    {
        Now.Relogin = true;
        Now.HeldBack = null;
        List<Attempt> ended = Now.TakeAttempts();
        Now.Logins.Clear();
        ended.ForEach(static attempt => attempt.Cancel(new OperationCanceledException("The player has logged out.")));
    }

    /// <summary>Forgets all but what the device keeps. Callers of logins under way hear nothing more.</summary>
    public static void Cleanup()
    {
        Now.TakeAttempts().ForEach(static attempt => attempt.Cancel(null));
        Now.Client?.Cleanup();
        var next = new State { Relogin = Now.Relogin, OpenAddresses = Now.OpenAddresses };
        next.Providers.Clear();
        _states.AddOrUpdate(Stage.Engine.Current, next);
    }

    /// <summary>Warns, once for each address, of a server that gets logins without encryption: others can read them on their way.</summary>
    internal static void WarnOfOpenAddress(string? address)
    {
        bool isOpen = Uri.TryCreate(address, UriKind.Absolute, out Uri? url) && url.Scheme == Uri.UriSchemeHttp && !url.IsLoopback;
        if (isOpen && Now.OpenAddresses.Add(address!)) Log.Warning($"Logins are sent to {address} unprotected: it should be an https address.");
    }

    private static Table? SectionOf(string provider) => Now.Config!.GetValueAsDictionary<object?>($"providers.{provider}");

    private sealed class State
    {
        public State() => Providers = new() { [NoProvider] = null, [Guest.Name] = Guest };

        public Dictionary<string, ICVAuthProvider?> Providers { get; }

        public CVGuestAuthProvider Guest { get; } = new();

        /// <summary>The one that players sign in with, unless a call names another.</summary>
        public ICVAuthProvider? Provider { get; set; }

        public BuildConfig? Config { get; set; }

        public ICVHttpClient? Client { get; set; }

        public ILogger? Logger { get; set; }

        public CachedAuthData Logins { get; set; } = new(CachedAuthDataPath);

        /// <summary>The key of the login that came last.</summary>
        public ProviderKey? LoginKey { get; set; }

        /// <summary>A user who has another account, and the account that it should have been bound to.</summary>
        public (CVProviderAuthData User, string Account)? HeldBack { get; set; }

        public Table? ConflictData { get; set; }

        public bool Relogin { get; set; }

        /// <summary>Two logins at once must not make two guests.</summary>
        public SemaphoreSlim GuestTurn { get; set; } = new(1);

        /// <summary>The attempts that are under way, and perhaps some that have ended.</summary>
        public List<Attempt> Attempts { get; private set; } = [];

        /// <summary>The unprotected addresses that the log has warned of.</summary>
        public HashSet<string> OpenAddresses { get; init; } = [];

        public List<Attempt> TakeAttempts()
        {
            List<Attempt> taken = Attempts;
            // A login that is cut off never gives its turn back: later ones have turns of their own.
            (Attempts, GuestTurn) = ([], new SemaphoreSlim(1));
            return taken;
        }
    }
}
