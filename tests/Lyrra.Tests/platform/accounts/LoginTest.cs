/*
 * Gives the account tests a running engine, a login server and a folder of their own, and looks
 * for leaked secrets at the end. The constructor builds the engine over the folder, fills Config
 * and initializes CVAuth with the test itself as the logger. Tests then call LogIn or Wait, which
 * run the engine until the callback has come, and Restart, which begins anew over the same files.
 * Dispose searches the engine's log, the account layer's messages and the stored files for the
 * server's secrets. TestProvider is a login provider whose answers the test sets.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Auth;
using CV.Core;
using CV.Engine;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;
using ILogger = CV.Auth.ILogger;

namespace Lyrra.Tests.Platform.Accounts;

/// <summary>A device that logs in. No test may leave a secret in its log or in its files.</summary>
public abstract class LoginTest : EngineTest, ILogger
{
    /// <summary>
    /// The key folder lies beside "files", not in it, so the search in Dispose doesn't read the
    /// key.
    /// </summary>
    private readonly string _folder, _keyFolder;
    private readonly List<string> _lines = [];

    protected LoginTest() : this(Directory.CreateTempSubdirectory("stage-").FullName)
    {
    }

    /// <summary>
    /// Takes the folder as a parameter because the arguments for the base constructor can't read
    /// fields of the instance, and both need the same path.
    /// </summary>
    private LoginTest(string folder) : base(new ApplicationSettings
    {
        PlatformName = "Android", PersistentFolder = Path.Combine(folder, "files"), KeyFolder = Path.Combine(folder, "settings"),
    })
    {
        (_folder, _keyFolder) = (folder, Path.Combine(folder, "settings"));
        // Listens before the first frame and before CVAuth.Initialize, so that their lines are
        // searched too.
        Log.Written += entry => _lines.Add(entry.Text);
        Engine.Scenes.Create("Root").Add<CVEngineInterconnectComponent>();
        Engine.Run(frames: 1);
        Config = new()
        {
            ["serverUrl"] = Server.Address, ["client"] = "lyrra", ["version"] = "1.0 beta", ["platform"] = "android", ["defaultProvider"] = "cvguest",
            ["providers"] = new Dictionary<string, object?>(),
        };
        Section("cvguest", Server.Address, ("client", "lyrra"));
        Section("dod", $"{Server.Address}/uno", ("clientId", "a b"));
        Section("umbrella", $"{Server.Address}/umbrella", ("clientId", "a b"));
        CVAuth.Initialize(Config, this);
    }

    private protected LoginServer Server { get; } = new();

    /// <summary>
    /// Restart passes this same dictionary again, so a test changes an entry and then restarts.
    /// </summary>
    protected Dictionary<string, object?> Config { get; }

    protected string KeyFile => Path.Combine(_keyFolder, "secrets.key");

    /// <summary>The providers and accounts in the file.</summary>
    protected static string Stored => string.Join(' ', ((Dictionary<string, object?>)Json.Read(File.ReadAllText(CVAuth.CachedAuthDataPath))!)
        .Select(entry => $"{entry.Key}:{((Dictionary<string, object?>)entry.Value!)["cvid"]}"));

    /// <summary>The lines that the account layer writes to its own logger.</summary>
    protected List<string> Told { get; } = [];

    void ILogger.Log(LogSeverity severity, string message) => Told.Add($"{severity} {message}");

    protected void Section(string provider, string address, params (string Key, object? Value)[] values)
    {
        var section = values.ToDictionary(value => value.Key, value => value.Value);
        section["serverUrl"] = address;
        ((Dictionary<string, object?>)Config["providers"]!)[provider] = section;
    }

    /// <summary>As when the program starts anew.</summary>
    protected void Restart(params ICVAuthProvider[] providers)
    {
        CVAuth.Cleanup();
        // Registered after Cleanup, which takes the providers away, and before Initialize.
        Array.ForEach(providers, CVAuth.RegisterAuthProvider);
        CVAuth.Initialize(Config, this);
    }

    /// <summary>Runs until the call has called back.</summary>
    protected static (T? Value, Exception? Error) Wait<T>(Action<Action<T?, Exception?>> call)
    {
        (T?, Exception?)? answer = null;
        call((value, error) =>
        {
            // A call has to answer once. The nullable tuple tells an answer of (null, null) from
            // none at all, so the wait ends for that one too.
            Assert.Null(answer);
            answer = (value, error);
        });
        // If the call has answered before it returned, as TestProvider can, the condition holds
        // from the start.
        RunUntil(() => answer is not null);
        return answer!.Value;
    }

    /// <summary>
    /// Fits a callback that has just an error to the one with a value; the value stays null.
    /// </summary>
    protected static Exception? Wait(Action<Action<Exception?>> call) => Wait<object>(answer => call(error => answer(null, error))).Error;

    /// <summary>The account, or the error's type.</summary>
    protected static string LogIn(string? provider = null, Dictionary<string, object?>? settings = null)
    {
        (CVLocalAuthData? login, Exception? error) = Wait<CVLocalAuthData>(answer =>
        {
            // Null means the provider that is chosen at the time. An empty name isn't null and
            // goes to the other overload, which has to refuse it.
            if (provider is null) CVAuth.Authenticate(settings, answer);
            else CVAuth.Authenticate(provider, settings, answer);
        });
        // An error wins over a login that comes with it; a test that wants to see both calls Wait
        // itself.
        return error?.GetType().Name ?? login!.cvid!;
    }

    public override void Dispose()
    {
        // Engine and server end before the search, so what is written during their end is searched
        // as well.
        base.Dispose();
        Server.Dispose();
        string[] texts = [.. _lines, .. Told, .. Directory.GetFiles(Path.Combine(_folder, "files"), "*", SearchOption.AllDirectories).Select(File.ReadAllText)];
        // A secret that is found throws here, and the folder then stays on the disk.
        Assert.All(Server.Secrets, secret => Assert.DoesNotContain(texts, text => text.Contains(secret)));
        Directory.Delete(_folder, recursive: true);
    }
}

/// <summary>Signs in whom the test wants.</summary>
internal sealed class TestProvider(string name) : CVAuthProvider
{
    public override string Name => name;

    public CVProviderAuthData? User { get; set; }

    /// <summary>
    /// While this is set, Authenticate gives no User.
    /// </summary>
    public Exception? Error { get; set; }

    /// <summary>The error of a further binding; null for one that fails without a reason.</summary>
    public Exception? BindingError { get; set; }

    public bool CanBind { get; set; }

    public bool IsSilent { get; set; }

    /// <summary>The callback that still waits for an answer.</summary>
    public Action<CVProviderAuthData?, Exception?>? Waiting { get; private set; }

    /// <summary>
    /// One JSON text for each call of Authenticate, silent ones included.
    /// </summary>
    public List<string> Settings { get; } = [];

    public override void Authenticate(Dictionary<string, object?>? providerSettings, Action<CVProviderAuthData?, Exception?>? callback)
    {
        Settings.Add(Json.Write(providerSettings));
        // A silent provider keeps just the latest callback, for the test to call later. Otherwise
        // the answer comes before Authenticate returns.
        if (IsSilent) Waiting = callback;
        else callback!(Error is null ? User : null, Error);
    }

    public override void AddSubproviderBinding(Dictionary<string, object?>? providerSettings, Action successCallback, Action<Exception?> errorCallback)
    {
        if (CanBind) successCallback();
        else errorCallback(BindingError);
    }
}
