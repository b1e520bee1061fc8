using System;

namespace CV.Praxel;

/// <remarks>The steps of a login, which variants use too.</remarks>
public partial class GameManager
{
    /// <param name="callback_">Gets what went wrong, or null.</param>
    protected void LoadProtoData(Action<Error?> callback_) => throw new NotImplementedException("GameManager.LoadProtoData is missing");

    /// <summary>Calls back when the player may go on.</summary>
    protected void ShowSessionWarning(Action callback_) => throw new NotImplementedException("GameManager.ShowSessionWarning is missing");

    protected void StartSession() => throw new NotImplementedException("GameManager.StartSession is missing");
}
