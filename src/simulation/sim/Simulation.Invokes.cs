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

    public void RegisterInvokable(InvokableKey key, Action<object?[]?>? action)
    {
        if (action is null) _registeredInvokables.Remove(key);
        else _registeredInvokables[key] = action;
        SkipKey(key);
    }

    public void UnregisterInvokable(InvokableKey key) => _registeredInvokables.Remove(key);

    public Action<object?[]?>? GetRegisteredInvokable(InvokableKey key) => _registeredInvokables.GetValueOrDefault(key);

    public bool AnyInvokesScheduled(InvokableKey key) => _simCommands.Any(entry => entry.Command is DelayedInvokeCommand invoke && invoke.Key == key);

    /// <summary>Has the callback of the key called at a time; at once, if that is past.</summary>
    public void ScheduleInvoke(DateTime callAt, InvokableKey key, object?[]? parameters)
    {
        if (callAt <= Now) GetRegisteredInvokable(key)?.Invoke(parameters);
        else QueueCommand(new DelayedInvokeCommand(key, parameters), callAt);
    }

    public void CancelAllInvokes(InvokableKey key) => _simCommands.Remove(entry => entry.Command is DelayedInvokeCommand invoke && invoke.Key == key);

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

        public DelayedInvokeCommand(InvokableKey key, object?[]? parameters) =>
            (_key, _parameters) = (key, (object?[]?)Sanitize(parameters));

        public InvokableKey Key => _key;

        protected override StoredMembers Members => Stored;

        public override void OnProcess(ISimCommandQueue queue) => ((Simulation)queue).GetRegisteredInvokable(_key)?.Invoke(_parameters);
    }
}
