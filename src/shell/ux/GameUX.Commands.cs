using System;
using System.Collections.Generic;
using CV.Ivra;

namespace CV.Praxel;

/// <remarks>The way of a player's command into the simulations, and of what happens there back to him.</remarks>
public partial class GameUX
{
    /// <summary>The simulations get it when all that came before was shown.</summary>
    /// <param name="onResponse_">Takes the answer of a server, where one is asked.</param>
    public void QueueUserCommand(UserCommand command_, Action? onProcessed_ = null, Action<object?>? onResponse_ = null) =>
        throw new NotImplementedException("GameUX.QueueUserCommand is missing");

    public void QueueUserCommand(
        ProtoSimCommand proto_, Dictionary<string, object?>? parameters_, Action? onProcessed_ = null, Action<object?>? onResponse_ = null) =>
        QueueUserCommand(new NamedCommand(proto_.Name, parameters_) { OnProcessed = onProcessed_, OnResponse = onResponse_ });

    public virtual void ProcessCommand(string name_, Dictionary<string, object?>? params_, Action? onProcessed_, Action<object?>? onResponse_) =>
        throw new NotImplementedException("GameUX.ProcessCommand is missing");

    public virtual void ProcessAction(
        string[]? simNames_, int id_, Dictionary<string, object?>? params_, Action? onProcessed_, Action<object?>? onResponse_) =>
        throw new NotImplementedException("GameUX.ProcessAction is missing");
}
