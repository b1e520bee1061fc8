/*
 * Explains failed loads, as text for people and as an enum value for code. `TryGetDownloadError`
 * searches the chain of exceptions for a message, and `TryGetDownloadErrorEnum` looks that message
 * up in `_texts` and uses its index as the enum's number. The table and
 * `AddressableDownloadFailures` must therefore keep the same order and length: an entry added,
 * moved or removed in one needs the same change in the other.
 */
using System;
using Stage;
using Stage.Web;

namespace CV.Engine;

/// <summary>Why a load failed.</summary>
public static class AddressablesExtensionMethods
{
    /// <summary>In the order of their numbers.</summary>
    private static readonly string[] _texts =
    [
        "Request aborted",
        "Unable to write data",
        "Malformed URL",
        "Out of memory",
        "No Internet Connection",
        "Encountered invalid redirect (missing Location header?)",
        "Cannot modify request at this time",
        "Unsupported Protocol",
        "Destination host has an erroneous SSL certificate",
        "Unable to load SSL Cipher for verification",
        "SSL CA certificate error",
        "Unrecognized content-encoding",
        "Request already transmitted",
        "Invalid HTTP Method",
        "Header name contains invalid characters",
        "Header value contains invalid characters",
        "Cannot override system-specified headers",
        "Backend Initialization Error",
        "Cannot resolve proxy",
        "Cannot resolve destination host",
        "Cannot connect to destination host",
        "Access denied",
        "Generic/unknown HTTP error",
        "Unable to read data",
        "Request timeout",
        "Error during HTTP POST transmission",
        "Unable to complete SSL connection",
        "Redirect limit exceeded",
        "Received no data in response",
        "Destination host does not support SSL",
        "Failed to transmit data",
        "Failed to receive data",
        "Login failed",
        "SSL shutdown failed",
        "Redirect limit is invalid",
        "Not implemented",
        "Data Processing Error, see Download Handler error",
        "Unknown Error",
    ];

    /// <summary>The message of the failed web request, or else of the innermost error. Null for a load that hasn't failed.</summary>
    public static string? TryGetDownloadError(this Operation handle)
    {
        // A load that still runs gives null just as a successful one does.
        if (handle.Status != OperationStatus.Failed) return null;
        // Goes from the outside in, and the first web error wins. If a load error wraps a web
        // error "Request timeout", which itself wraps a socket error, the result is "Request
        // timeout".
        for (Exception? error = handle.Error; error is not null; error = error.InnerException)
        {
            if (error is WebRequestException) return error.Message;
        }
        // Reached when no web error is in the chain. A failed load without an exception gives
        // null.
        return handle.Error?.GetBaseException().Message;
    }

    /// <summary>
    /// "Malformed URL" is at index 2 and so becomes `MalformedURL`. `Array.IndexOf` gives -1 for
    /// null or a text that isn't in the table, which is exactly `Default`. The comparison is exact,
    /// so a changed letter in a message also leads to `Default`.
    /// </summary>
    public static AddressableDownloadFailures TryGetDownloadErrorEnum(this Operation handle) =>
        (AddressableDownloadFailures)Array.IndexOf(_texts, handle.TryGetDownloadError());
}

/// <summary>
/// Lets a handle be cancelled by a call on itself, even when it is null, since `CancelAssetRequest`
/// skips null.
/// </summary>
public static class AddressablesExtensions
{
    /// <inheritdoc cref="AddressablesManager.CancelAssetRequest"/>
    public static void Cancel(this Operation? handle) => AddressablesManager.CancelAssetRequest(handle);
}

/// <summary>The reasons for which requests fail.</summary>
public enum AddressableDownloadFailures
{
    /// <summary>Anything else, or nothing.</summary>
    Default = -1,
    /// <summary>
    /// Has the number 0, the index of the first text; the members below count up from here without
    /// gaps.
    /// </summary>
    RequestAborted,
    UnableToWriteData,
    MalformedURL,
    OutOfMemory,
    NoInternetConnection,
    EncounteredInvalidRedirect,
    CannotModifyRequestAtThisTime,
    UnsupportedProtocol,
    DestinationHostHasAnErroneousSslCertificate,
    UnableToLoadSslCipherForVerification,
    SslCaCertificateError,
    UnrecognizedContentEncoding,
    RequestAlreadyTransmitted,
    InvalidHttpMethod,
    HeaderNameContainsInvalidCharacters,
    HeaderValueContainsInvalidCharacters,
    CannotOverrideSystemSpecificHeaders,
    BackendInitializationError,
    CannotResolveProxy,
    CannotResolveDestinationHost,
    CannotConnectToDestinationHost,
    AccessDenied,
    GenericOrUnknownHttpError,
    UnableToReadData,
    RequestTimeout,
    ErrorDuringHttpPostTransmission,
    UnableToCompleteSslConnection,
    RedirectLimitExceeded,
    ReceivedNoDataInResponse,
    DestinationHostDoesNotSupportSsl,
    FailedToTransmitData,
    FailedToReceiveData,
    LoginFailed,
    SslShutdownFailed,
    RedirectLimitIsInvalid,
    NotImplemented,
    DataProcessingError,
    /// <summary>
    /// Number 37, for the literal text "Unknown Error". A message that the table doesn't have gives
    /// `Default` instead.
    /// </summary>
    UnknownError,
}
