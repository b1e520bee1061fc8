using System;
using System.Collections.Generic;
using CV.Config;
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <summary>
/// Something that players sign in with. Callbacks get a result or an error, on the main thread, and perhaps before the call returns.
/// </summary>
public interface ICVAuthProvider
{
    string Name { get; }

    /// <param name="config">The provider's own section of the settings.</param>
    void Initialize(Table? config, ILogger? logger);

    void Authenticate(Table? providerSettings, Action<CVProviderAuthData?, Exception?>? callback);

    /// <summary>A fresh secret for a login that came without one.</summary>
    void GetVerificationToken(Action<string?, Exception?> callback);

    void GetIsRelatedAccount(string uuid, Action<bool, Exception?> callback);

    void Reset();

    bool IsAnonymous();

    int GetSubproviderCount();

    List<string> GetAvailableSubproviderNames();

    List<string> GetCurrentSubproviderNames();

    void AddSubproviderBinding(Table? providerSettings, Action successCallback, Action<Exception?> errorCallback);

    CVProviderAuthData? GetProviderAuthData();
}

/// <summary>A provider without providers of its own.</summary>
public abstract class CVAuthProvider : ICVAuthProvider
{
    public abstract string Name { get; }

    protected BuildConfig Config { get; private set; } = new();

    protected ILogger? Logger { get; private set; }

    public virtual void Initialize(Table? config, ILogger? logger) => (Config, Logger) = (new BuildConfig(config), logger);

    public abstract void Authenticate(Table? providerSettings, Action<CVProviderAuthData?, Exception?>? callback);

    public virtual void GetVerificationToken(Action<string?, Exception?> callback) =>
        callback(null, new InvalidOperationException($"{Name} has no verification tokens."));

    public virtual void GetIsRelatedAccount(string uuid, Action<bool, Exception?> callback) =>
        callback(false, new InvalidOperationException($"{Name} knows no related accounts."));

    public virtual void Reset()
    {
    }

    public virtual bool IsAnonymous() => false;

    public virtual int GetSubproviderCount() => 1;

    public virtual List<string> GetAvailableSubproviderNames() => [];

    public virtual List<string> GetCurrentSubproviderNames() => [];

    public virtual void AddSubproviderBinding(Table? providerSettings, Action successCallback, Action<Exception?> errorCallback) =>
        errorCallback(new CVAuthInvalidActionException());

    public virtual CVProviderAuthData? GetProviderAuthData() => null;
}
