using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>An object or a simulation that performs actions, now or later.</summary>
public interface ISimActionDispatcher
{
    /// <summary>The actions that are to be performed later. Null when there never were any.</summary>
    BindableList<QueuedActionCommand>? QueuedActions { get; }

    /// <summary>Performs the action of that name, wherever there is one.</summary>
    void DispatchAction(string actionName, Dictionary<string, object?>? parameters, Schedule? schedule);

    /// <summary>Whether the action could be performed. Null when that shows only later.</summary>
    /// <param name="errors">Takes the texts that say why not.</param>
    bool? PerformAction(
        ProtoSimAction protoSimAction, Dictionary<string, object?>? parameters, List<LocalizedString>? errors, Schedule? schedule);
}
