using System;
using CV.Core;
using CV.Server;

namespace CV.Praxel;

/// <remarks>What happens when something goes wrong.</remarks>
public partial class GameManager
{
    /// <summary>Ends what is played and goes back to the title.</summary>
    public static void Reset() => throw new NotImplementedException("GameManager.Reset is missing");

    /// <param name="title_">Not shown.</param>
    public static void ResetWithMessage(LocalizedString? title_, LocalizedString? message_) =>
        throw new NotImplementedException("GameManager.ResetWithMessage is missing");

    public static void ResetWithMessage(LocalizedString? message_) => ResetWithMessage(BuiltInStrings.Instance.APP_NAME, message_);

    public static void ResetWithError(LocalizedString? message_) => ResetWithMessage(BuiltInStrings.Instance.ERROR, message_);

    /// <summary>Reports an error to the developers.</summary>
    /// <param name="reset_">Whether the program can't go on and starts anew.</param>
    public static void SendClientException(string exception_, bool reset_ = true) =>
        throw new NotImplementedException("GameManager.SendClientException is missing");

    /// <summary>Something that got an answer of the server has failed.</summary>
    protected void HandleResponseException(Response response_, Exception exception_) =>
        throw new NotImplementedException("GameManager.HandleResponseException is missing");

    protected void OnCreateSessionFailed(Error error_) => throw new NotImplementedException("GameManager.OnCreateSessionFailed is missing");

    /// <summary>Whether the player was told.</summary>
    protected bool OnSessionRequestError(string? message_) => throw new NotImplementedException("GameManager.OnSessionRequestError is missing");

    protected void ShowUnsupportedClientMessage() => throw new NotImplementedException("GameManager.ShowUnsupportedClientMessage is missing");

    protected void ShowServiceUnavailableMessage() => throw new NotImplementedException("GameManager.ShowServiceUnavailableMessage is missing");
}
