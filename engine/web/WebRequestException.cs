using System;

namespace Stage.Web;

/// <summary>Why a request failed. The message is one of a fixed set of texts, or begins with the status code of the answer.</summary>
public sealed class WebRequestException(WebFailure failure, string message, Exception? cause = null) : Exception(message, cause)
{
    public WebFailure Failure { get; } = failure;
}
