using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <remarks>Calls that are due later. They are saved by their keys: the owners of the callbacks register those again after a load.</remarks>
public partial class Simulation
{
    private readonly Dictionary<InvokableKey, Action<object?[]?>> _registeredInvokables = [];
    private InvokableKey _nextInvokableKey;

    public InvokableKey GenerateInvokableKey()
    {
        InvokableKey key = _nextInvokableKey;
        _nextInvokableKey = key.Next();
        return key;
    }

    public void RegisterInvokable(InvokableKey key_, Action<object?[]?>? action_)
    {
        if (action_ is null) _registeredInvokables.Remove(key_);
        else _registeredInvokables[key_] = action_;
        SkipKey(key_);
    }

    public void UnregisterInvokable(InvokableKey key_) => _registeredInvokables.Remove(key_);

    public Action<object?[]?>? GetRegisteredInvokable(InvokableKey key_) => _registeredInvokables.GetValueOrDefault(key_);

    public bool AnyInvokesScheduled(InvokableKey key_) => _simCommands.Any(entry => entry.Command is DelayedInvokeCommand invoke && invoke.Key == key_);

    /// <summary>Has the callback of the key called at a time; at once, if that is past.</summary>
    public void ScheduleInvoke(DateTime callAt_, InvokableKey key_, object?[]? parameters_)
    {
        if (callAt_ <= Now) GetRegisteredInvokable(key_)?.Invoke(parameters_);
        else QueueCommand(new DelayedInvokeCommand(key_, parameters_), callAt_);
    }

    public void CancelAllInvokes(InvokableKey key_) => _simCommands.Remove(entry => entry.Command is DelayedInvokeCommand invoke && invoke.Key == key_);

    /// <summary>Never gives away a key that something saved has: new ones begin at the clock, which may have been set back since.</summary>
    private void SkipKey(InvokableKey key)
    {
        if (key.CompareTo(_nextInvokableKey) >= 0) _nextInvokableKey = key.Next();
    }

    public class DelayedInvokeCommand : SimCommand
    {
        private InvokableKey _key;
        private object?[]? _parameters;

        public static new readonly StoredMembers<DelayedInvokeCommand> Stored = new(SimCommand.Stored)
        {
            { "_key", command => ref command._key },
            { "_parameters", command => GetStorable(command._parameters), (command, parameters) => command._parameters = parameters },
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
