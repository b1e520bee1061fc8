using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Sends a command to the simulation.</summary>
public class SimCommandEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SimCommandEffect.Execute is missing");

    /// <summary>Takes the commands of a scope.</summary>
    public interface Handler
    {
        /// <param name="onResponse_">Takes the answer of the server.</param>
        void ProcessCommand(string name_, Dictionary<string, object?>? params_, Action? onProcessed_, Action<object?>? onResponse_);
    }
}
