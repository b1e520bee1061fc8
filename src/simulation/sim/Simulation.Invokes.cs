using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <remarks>Calls that are due later. They are saved by their keys: the owners of the callbacks register those again after a load.</remarks>
public partial class Simulation
{
    private readonly Dictionary<InvokableKey, Action<object?[]?>> _registeredInvokables = [];
    private InvokableKey _nextInvokableKey;

    public InvokableKey GenerateInvokableKey() => throw new NotSupportedException("Simulation.GenerateInvokableKey is missing");

    public void RegisterInvokable(InvokableKey key_, Action<object?[]?> action_) =>
        throw new NotSupportedException("Simulation.RegisterInvokable is missing");

    public Action<object?[]?>? GetRegisteredInvokable(InvokableKey key_) => _registeredInvokables.GetValueOrDefault(key_);

    public bool AnyInvokesScheduled(InvokableKey key_) => throw new NotSupportedException("Simulation.AnyInvokesScheduled is missing");

    public void ScheduleInvoke(DateTime callAt_, InvokableKey key_, object?[]? parameters_) =>
        throw new NotSupportedException("Simulation.ScheduleInvoke is missing");

    public void CancelAllInvokes(InvokableKey key_) => throw new NotSupportedException("Simulation.CancelAllInvokes is missing");

    public class DelayedInvokeCommand : SimCommand
    {
        private InvokableKey _key;
        private object?[]? _parameters;

        public static new readonly StoredMembers<DelayedInvokeCommand> Stored = new(SimCommand.Stored)
        {
            { "_key", command => ref command._key },
            { "_parameters", command => ref command._parameters },
        };

        public DelayedInvokeCommand()
        {
        }

        public DelayedInvokeCommand(InvokableKey key_, object?[]? parameters_) =>
            (_key, _parameters) = (key_, (object?[]?)Sanitize(parameters_));

        public InvokableKey Key => _key;

        protected override StoredMembers Members => Stored;

        public override void OnProcess(ISimCommandQueue sim_) => ((Simulation)sim_).GetRegisteredInvokable(_key)?.Invoke(_parameters);
    }
}
