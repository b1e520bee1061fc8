/*
 * Sends batches of records to a delivery stream over signed JSON requests, or drops them when the
 * settings name no endpoint; the factory method makes that choice. A batch first makes sure that
 * the lent credentials last long enough, fetching new ones by two unsigned requests: one for an
 * identity, one for its credentials. All requests go through one posting method, which signs only
 * when it is given credentials. The credentials are the only state kept between batches.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;
using CV.Config;
using CV.Core;
using Stage.Web;
using Task = System.Threading.Tasks.Task;

namespace CV.Praxel.Data;

/// <summary>Hands records to a stream service.</summary>
public interface IKinesisFirehoseClient : IDisposable
{
    /// <summary>Says of each record whether it was taken; an empty answer says that all were.</summary>
    Task<bool[]> PutRecordBatch(string deliveryStream, IReadOnlyList<byte[]> records);
}

/// <summary>Takes everything and sends nothing.</summary>
public sealed class NullKinesisFirehoseClient : IKinesisFirehoseClient
{
    /// <summary>
    /// The empty array counts as full acceptance, so a caller has no reason to keep the records or
    /// send them again.
    /// </summary>
    public Task<bool[]> PutRecordBatch(string deliveryStream, IReadOnlyList<byte[]> records) => Task.FromResult<bool[]>([]);

    public void Dispose()
    {
    }
}

/// <summary>Talks to the service, with credentials that it lends to all who know the identity pool.</summary>
/// <param name="endpoint">An address with the places <c>{service}</c> and <c>{region}</c>.</param>
internal sealed class KinesisFirehoseClient(string endpoint, string region, string identityPool) : IKinesisFirehoseClient
{
    /// <summary>
    /// Both sent and signed, so the two uses must stay identical or the signature no longer
    /// matches.
    /// </summary>
    private const string ContentType = "application/x-amz-json-1.1";
    /// <summary>
    /// Fills the service's place in the address and also names the service in the signing scope.
    /// </summary>
    private const string Stream = "firehose";

    /// <summary>A request on its way must not outlive them.</summary>
    private static readonly TimeSpan _reserve = TimeSpan.FromMinutes(1);

    private Credentials? _credentials;

    /// <summary>Without an address in the settings nothing is sent anywhere.</summary>
    public static IKinesisFirehoseClient Create(BuildConfig? config, string region, string identityPool) =>
        config?.GetValue<string>("telemetryEndpoint", null) is { Length: > 0 } endpoint
            ? new KinesisFirehoseClient(endpoint, region, identityPool) : new NullKinesisFirehoseClient();

    public async Task<bool[]> PutRecordBatch(string deliveryStream, IReadOnlyList<byte[]> records)
    {
        // Comparing with null gives false, so the negation covers the first call as well as the
        // expiry. Credentials with 30 seconds left are replaced, those with 90 are used. If
        // fetching throws, the field keeps its old value and the next batch tries again.
        if (!(_credentials?.Expiration > DateTime.UtcNow + _reserve)) _credentials = await GetCredentials();
        List<Dictionary<string, string>> data = [.. records.Select(static record =>
            new Dictionary<string, string> { ["Data"] = Convert.ToBase64String(record) })];
        Dictionary<string, object?> answer = await Post(Stream, "Firehose_20150804.PutRecordBatch",
            new() { ["DeliveryStreamName"] = deliveryStream, ["Records"] = data }, _credentials);
        // Answers are matched to records by position: a response without an error code gives true.
        // If the list is missing the result is empty, which the interface defines as all taken.
        return [.. ((IList?)answer.GetValueOrDefault("RequestResponses") ?? Array.Empty<object>())
            .Cast<object?>().Select(static response => (response as Dictionary<string, object?>)?.GetValueOrDefault("ErrorCode") is null)];
    }

    public void Dispose()
    {
    }

    /// <summary>The headers that prove who sends the request, for all but those that it has anyway.</summary>
    internal static Dictionary<string, string> Sign(
        string host, string target, string region, ReadOnlySpan<byte> body, Credentials credentials, DateTime now)
    {
        // The "Z" is literal text and nothing is converted, so the time passed in must be UTC. The
        // date is cut from the same string, so the two can't disagree around midnight.
        string time = now.ToString("yyyyMMdd'T'HHmmss'Z'", CultureInfo.InvariantCulture), date = time[..8];
        (string Name, string Value)[] headers =
        [
            ("content-type", ContentType), ("host", host), ("x-amz-date", time), ("x-amz-security-token", credentials.SessionToken),
            ("x-amz-target", target),
        ];
        // Signature Version 4 wants the header names in lower case and sorted, so a new header
        // must go into the array at its alphabetical place.
        string names = string.Join(';', headers.Select(static header => header.Name));
        string lines = string.Concat(headers.Select(static header => $"{header.Name}:{header.Value}\n"));
        string scope = $"{date}/{region}/{Stream}/aws4_request";
        // The empty line after the path stands for an empty query. The header lines already end in
        // a line break, so the next one makes the blank line required before the names.
        string text = $"AWS4-HMAC-SHA256\n{time}\n{scope}\n{Hash($"POST\n/\n\n{lines}\n{names}\n{Hex(SHA256.HashData(body))}")}";
        byte[] key = Encoding.UTF8.GetBytes("AWS4" + credentials.SecretKey);
        // Four rounds, for date, region, service and the closing word, each result being the key
        // of the next; the order of the scope's parts therefore matters.
        foreach (string part in scope.Split('/')) key = HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(part));
        return new Dictionary<string, string>
        {
            ["X-Amz-Date"] = time,
            ["X-Amz-Security-Token"] = credentials.SessionToken,
            ["Authorization"] = $"AWS4-HMAC-SHA256 Credential={credentials.AccessKeyId}/{scope}, SignedHeaders={names}, "
                + $"Signature={Hex(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(text)))}",
        };

        static string Hash(string text) => Hex(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

        static string Hex(byte[] bytes) => Convert.ToHexStringLower(bytes);
    }

    private async Task<Credentials> GetCredentials()
    {
        const string Service = "cognito-identity", Target = "AWSCognitoIdentityService.";
        object? id = (await Post(Service, Target + "GetId", new() { ["IdentityPoolId"] = identityPool })).GetValueOrDefault("IdentityId");
        var lent = new BuildConfig(await Post(Service, Target + "GetCredentialsForIdentity", new() { ["IdentityId"] = id }));
        // The expiry arrives as seconds since the Unix epoch. The default of 0 lies in the past,
        // so such credentials would be fetched anew for the next batch.
        return new Credentials(Get("AccessKeyId"), Get("SecretKey"), Get("SessionToken"),
            DateTime.UnixEpoch.AddSeconds(lent.GetValue("Credentials.Expiration", 0.0)));

        string Get(string key) =>
            lent.GetValue<string>($"Credentials.{key}", null) ?? throw new FormatException($"The credentials have no {key}");
    }

    private async Task<Dictionary<string, object?>> Post(
        string service, string target, Dictionary<string, object?> message, Credentials? credentials = null)
    {
        // Leaves exactly one slash at the end, whether the endpoint had none or several.
        string address = endpoint.Replace("{service}", service).Replace("{region}", region).TrimEnd('/') + "/";
        using var request = new WebRequest(address, "POST") { Body = Encoding.UTF8.GetBytes(Json.Write(message)) };
        request.SetHeader("Content-Type", ContentType);
        request.SetHeader("X-Amz-Target", target);
        if (credentials is not null)
        {
            string host = new Uri(address).Authority;
            // Signs the very bytes that are sent, after the content type and target are set, since
            // the signature covers those too.
            foreach ((string name, string value) in Sign(host, target, region, request.Body, credentials, DateTime.UtcNow))
                request.SetHeader(name, value);
        }
        await request.Send();
        if (request.Error is { } error) throw error;
        return Json.Read(request.Text) as Dictionary<string, object?> ?? [];
    }

    internal sealed record Credentials(string AccessKeyId, string SecretKey, string SessionToken, DateTime Expiration);
}
