using System;
using System.Buffers;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Net;
using System.Net.Http;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace Stage.Web;

/// <summary>Carries one request out, away from the main thread.</summary>
internal sealed class Transfer(
    string url, string method, byte[]? body, Dictionary<string, string> headers, TimeSpan timeOut, bool isOffline, Uri? origin, Answer answer)
{
    private const int MostRedirects = 20;

    /// <summary>Another host gets these alone: the others may hold secrets that are meant for the first one.</summary>
    private static readonly string[] _openHeaders = ["Accept", "Accept-Encoding", "Range", "If-Range", "Content-Type"];

    private static readonly HttpMessageInvoker _client = Connect(usesProxy: true);

    /// <summary>A proxy would look for this machine's own servers on its own machine.</summary>
    private static readonly HttpMessageInvoker _loopbackClient = Connect(usesProxy: false);

    private static readonly HttpMessageInvoker _outsideClient = Connect(usesProxy: true, PrivateNetwork.ConnectOutside);

    private readonly CancellationTokenSource _stop = new();
    private bool _isAborted;

    public void Abort()
    {
        _isAborted = true;
        _stop.Cancel();
    }

    /// <summary>Returns what went wrong, if anything.</summary>
    public async Task<WebRequestException?> Run()
    {
        if (RequestCheck.FindFault(url, method, headers) is { } fault) return new WebRequestException(WebFailure.NeverSent, fault);
        Uri address = RequestCheck.ParseUrl(url)!;
        bool isWeb = RequestCheck.IsWeb(address);
        if (isWeb && isOffline) return new WebRequestException(WebFailure.NoAnswer, "No Internet Connection");
        try
        {
            string? refusal = null;
            if (isWeb) refusal = await Fetch(address).ConfigureAwait(false);
            else await ReadFile(address).ConfigureAwait(false);
            if (answer.StatusCode >= 400) refusal = $"{answer.StatusCode} {ReasonOf(answer.StatusCode)}";
            return refusal is null ? null : new WebRequestException(WebFailure.Refused, refusal) { IsMissing = answer.StatusCode is 404 or 410 };
        }
        catch (Exception error)
        {
            return error as WebRequestException ?? (_isAborted ? new WebRequestException(WebFailure.Aborted, "Request aborted", error)
                : answer.StatusCode != 0 ? new WebRequestException(WebFailure.BrokenOff, "Failed to receive data", error)
                : new WebRequestException(WebFailure.NoAnswer, WhyNoAnswer(error), error));
        }
        finally
        {
            _stop.CancelAfter(Timeout.InfiniteTimeSpan);
        }
    }

    private async Task<string?> Fetch(Uri address)
    {
        _stop.CancelAfter(timeOut);
        bool staysOutside = origin is not null && !await PrivateNetwork.Has(origin, _stop.Token).ConfigureAwait(false);
        for (int redirects = 0; ; redirects++)
        {
            _stop.CancelAfter(timeOut);
            if (staysOutside && await PrivateNetwork.Has(address, _stop.Token).ConfigureAwait(false))
                throw new WebRequestException(WebFailure.NeverSent, "Private network");
            using HttpRequestMessage request = MakeMessage(address);
            HttpMessageInvoker client = staysOutside ? _outsideClient : address.IsLoopback ? _loopbackClient : _client;
            using HttpResponseMessage response = await client.SendAsync(request, _stop.Token).ConfigureAwait(false);
            string? refusal = null;
            if (response.StatusCode is HttpStatusCode.Moved or HttpStatusCode.Found or HttpStatusCode.SeeOther
                or HttpStatusCode.TemporaryRedirect or HttpStatusCode.PermanentRedirect)
            {
                if (redirects == MostRedirects) refusal = "Redirect limit exceeded";
                else if (Follow(address, response) is { } next)
                {
                    address = next;
                    continue;
                }
                else refusal = "Encountered invalid redirect (missing Location header?)";
            }

            IEnumerable<KeyValuePair<string, HeaderStringValues>> found =
                [.. response.Headers.NonValidated, .. response.Content.Headers.NonValidated];
            answer.Begin((int)response.StatusCode, found.Select(header => (header.Key, header.Value.ToString())),
                response.Content.Headers.ContentLength);
            await Receive(await response.Content.ReadAsStreamAsync(_stop.Token).ConfigureAwait(false)).ConfigureAwait(false);
            return refusal;
        }
    }

    private static HttpMessageInvoker Connect(
        bool usesProxy, Func<SocketsHttpConnectionContext, CancellationToken, ValueTask<Stream>>? connect = null)
    {
        return new HttpMessageInvoker(new SocketsHttpHandler
        {
            UseProxy = usesProxy,
            ConnectCallback = connect,
            AllowAutoRedirect = false,
            UseCookies = false,
            PooledConnectionLifetime = TimeSpan.FromMinutes(5),
            RequestHeaderEncodingSelector = static (_, _) => Encoding.UTF8,
        });
    }

    private HttpRequestMessage MakeMessage(Uri address)
    {
        var request = new HttpRequestMessage(new HttpMethod(method), address);
        if (body is not null)
        {
            request.Content = new ByteArrayContent(body);
            headers.TryAdd("Content-Type", "application/x-www-form-urlencoded");
        }

        // The request refuses headers that describe the body: they belong to the content.
        foreach ((string name, string value) in headers)
        {
            if (!request.Headers.TryAddWithoutValidation(name, value)) request.Content?.Headers.TryAddWithoutValidation(name, value);
        }

        return request;
    }

    /// <summary>The address that a redirect leads to, with the request made ready for it; null where it must not go there.</summary>
    private Uri? Follow(Uri from, HttpResponseMessage response)
    {
        if (response.Headers.Location is not { } location) return null;
        var to = new Uri(from, location);
        if (!RequestCheck.IsWeb(to) || from.Scheme == Uri.UriSchemeHttps && to.Scheme != Uri.UriSchemeHttps) return null;
        if (response.StatusCode == HttpStatusCode.SeeOther ? method != "HEAD"
            : method == "POST" && response.StatusCode is HttpStatusCode.Moved or HttpStatusCode.Found) (method, body) = ("GET", null);
        if (from.Host != to.Host || from.Port != to.Port && !(from.IsDefaultPort && to.IsDefaultPort))
        {
            foreach (string name in headers.Keys.Except(_openHeaders, headers.Comparer).ToList()) headers.Remove(name);
        }

        return to;
    }

    private async Task ReadFile(Uri address)
    {
        try
        {
            (string path, string? entry) = RequestCheck.SplitFile(address)!.Value;
            await using FileStream file = File.OpenRead(path);
            using ZipArchive? archive = entry is null ? null : new ZipArchive(file);
            await using Stream? content = archive is null ? file : archive.GetEntry(entry!)?.Open();
            BeginFile(content is null ? HttpStatusCode.NotFound : HttpStatusCode.OK);
            if (content is not null) await Receive(content).ConfigureAwait(false);
        }
        catch (Exception error) when (answer.StatusCode == 0)
        {
            BeginFile(error is FileNotFoundException or DirectoryNotFoundException ? HttpStatusCode.NotFound : HttpStatusCode.Forbidden);
        }
    }

    /// <summary>A file answers like a server, so that a missing one isn't taken for a lost connection.</summary>
    private void BeginFile(HttpStatusCode status) => answer.Begin((int)status, [("Status", $"{(int)status}")], null);

    private async Task Receive(Stream content)
    {
        byte[] part = ArrayPool<byte>.Shared.Rent(1 << 16);
        try
        {
            while (await content.ReadAsync(part, _stop.Token).ConfigureAwait(false) is > 0 and var length)
            {
                answer.Add(part.AsSpan(0, length));
                _stop.CancelAfter(timeOut);
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(part);
        }
    }

    private static string ReasonOf(int statusCode)
    {
        using var response = new HttpResponseMessage((HttpStatusCode)statusCode);
        return response.ReasonPhrase is { Length: > 0 } reason ? reason : "Unknown";
    }

    private static string WhyNoAnswer(Exception error) => error switch
    {
        OperationCanceledException => "Request timeout",
        HttpRequestException { InnerException: SocketException { SocketErrorCode: SocketError.NetworkUnreachable } } =>
            "No Internet Connection",
        HttpRequestException { HttpRequestError: var kind } => kind switch
        {
            HttpRequestError.NameResolutionError => "Cannot resolve destination host",
            HttpRequestError.ConnectionError => "Cannot connect to destination host",
            HttpRequestError.SecureConnectionError => "Unable to complete SSL connection",
            HttpRequestError.ProxyTunnelError => "Cannot resolve proxy",
            HttpRequestError.ResponseEnded => "Received no data in response",
            _ => "Generic/unknown HTTP error",
        },
        _ => "Unknown Error",
    };
}
