using System;
using System.Collections.Generic;

namespace CV.Praxel;

/// <remarks>How a session begins. Callbacks get what went wrong, or null.</remarks>
public partial class GameSession
{
    /// <summary>Signs the player in, then asks the server for a session.</summary>
    public virtual void CreateSession(Action<Error?> callback_) => throw new NotImplementedException("GameSession.CreateSession is missing");

    /// <summary>Loads the content that the server has named.</summary>
    public void LoadProtoData(Action<Error?> callback_) => throw new NotImplementedException("GameSession.LoadProtoData is missing");

    /// <param name="data_">The server's answer; the program's own settings count without one.</param>
    protected void OnCreateSessionSucceeded(Dictionary<string, object?>? data_, Action<Error?> callback_) =>
        throw new NotImplementedException("GameSession.OnCreateSessionSucceeded is missing");
}
