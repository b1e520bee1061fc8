using System;
using System.Collections;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using CV.Engine;
using Stage;
using Stage.Bridge;
using Stage.Device;
using SignedIn = (CV.Auth.UmbrellaLogin? Login, System.Exception? Error);

namespace CV.Auth;

/// <remarks>The player signs in on the service's own pages. They lead back to the program by an address that it is registered for.</remarks>
public partial class CVAuthUmbrella
{
    private const string RedirectScheme = "com.corvane.kelvar", RedirectHost = "auth";

    /// <summary>In seconds. Nothing tells when the player closes the browser.</summary>
    private const float LongestWait = 600;

    /// <summary>The system never lets go of a handler: only the provider that was set up last goes on listening.</summary>
    private static UmbrellaCallbackProxy? _links;

    /// <summary>
    /// The sign-in that waits for the browser: the state that the redirect has to bring, who gets its code, and the time limit.
    /// </summary>
    private (string State, Action<string?, Exception?> GoOn, Routine Timer)? _waiting;

    /// <summary>An address was opened that this program is registered for. Each sign-in is good for one.</summary>
    public void HandleURL(string urlString)
    {
        if (!Uri.TryCreate(urlString, UriKind.Absolute, out Uri? url))
        {
            Logger?.Log(LogSeverity.Normal, "Received something that isn't a URL. Ignoring...");
            return;
        }

        Logger?.Log(LogSeverity.Normal, $"OnIntent: {url.GetLeftPart(UriPartial.Path)}");
        if (url.Host != RedirectHost) Logger?.Log(LogSeverity.Normal, "Received URL with unknown host. Ignoring...");
        else if (url.Scheme != RedirectScheme) Logger?.Log(LogSeverity.Normal, "Received URL with unknown scheme. Ignoring...");
        else
        {
            Dictionary<string, string> parameters = DecodeQueryParameters(url);
            string? code = parameters.GetOrDefault("code");
            if (_waiting is var (state, goOn, _) && parameters.GetOrDefault("state") == state && !string.IsNullOrEmpty(code))
            {
                StopWaiting();
                goOn(code, null);
            }
            else Logger?.Log(LogSeverity.Error, "State mismatch.");
        }
    }

    /// <summary>Values of one name are joined with commas. Nothing is unescaped.</summary>
    public static Dictionary<string, string> DecodeQueryParameters(Uri uri)
    {
        ArgumentNullException.ThrowIfNull(uri);
        var parameters = new Dictionary<string, string>();
        foreach (string field in uri.Query.TrimStart('?').Split(['&', ';'], StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = field.Split('=', 2);
            string value = parts.Length > 1 ? parts[1] : "";
            parameters[parts[0]] = parameters.TryGetValue(parts[0], out string? others) ? $"{others},{value}" : value;
        }

        return parameters;
    }

    private async Task<SignedIn> SignInWithBrowser(Attempt attempt, string subprovider)
    {
        (string? code, Exception? error) = await attempt.Ask<string>(answer =>
        {
            string address = Address, state = Guid.NewGuid().ToString("n");
            string back = GetPlatformString().Length > 0 ? $"{RedirectScheme}://{RedirectHost}" : "";
            _waiting = (state, answer, CVEngineUtils.StartCoroutine(EndWaiting()));
            Logger?.Log(LogSeverity.Normal, "Generated state");
            string page = $"{address}/v1.0/accounts/{subprovider}/auth/?client={Escape(ClientId)}&returnURL={back}&state={state}";
            if (Application.OpenLink(page)) return;
            StopWaiting();
            answer(null, new InvalidOperationException("The browser can't be opened."));
        });
        if (error is not null) return (null, error);
        string path = $"/v1.0/tokens/authorizationcode/{subprovider}/?client={Escape(ClientId)}";
        return await LogIn(attempt, path, new() { ["clientSecret"] = "", ["code"] = code }, subprovider, isKept: true);
    }

    private IEnumerator EndWaiting()
    {
        yield return new WaitForUnscaledSeconds(LongestWait);
        Action<string?, Exception?> goOn = _waiting!.Value.GoOn;
        _waiting = null;
        goOn(null, new TimeoutException("The player hasn't come back from the browser."));
    }

    private void StopWaiting()
    {
        if (_waiting is var (_, _, timer)) CVEngineUtils.StopCoroutine(timer);
        _waiting = null;
    }

    private void ListenToLinks()
    {
        if (_links is { } former) former.Provider = null;
        _links = new UmbrellaCallbackProxy { Provider = this };
        new JavaClass(JavaClasses.Entry).Get<JavaObject>("currentActivity")!.Call("RegisterIntentCallbackHandler", _links);
    }

    private sealed class UmbrellaCallbackProxy() : JavaProxy("com.corvane.kelvar.KelvarNativeActivity$IntentCallbackHandler")
    {
        public CVAuthUmbrella? Provider { get; set; }

        public void onHandleIntent(string uri) => Provider?.HandleURL(uri);
    }
}
