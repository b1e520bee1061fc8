using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <remarks>How an object is copied with its children, while the others are shared.</remarks>
public partial class SimObject
{
    /// <summary>
    /// A copy with its children. They get ids and timers of their own, and nothing queued. The copy is the last child of the same parent.
    /// </summary>
    /// <returns>Null below a parent that is going.</returns>
    /// <param name="newSim">Takes the copy of a root. Without it, the copy stays in the same simulation.</param>
    public SimObject? Clone(Simulation? newSim)
    {
        if (Transient) throw new InvalidOperationException("Cannot clone transient sim objects!");
        if (newSim is not null && _parent is not null)
            throw new InvalidOperationException("Cannot clone a SimObject with a parent into a new sim.");
        if (_parent is { HasGone: true }) return null;

        var known = new Dictionary<object, object?>();
        foreach (object? exclude in GetCloneExcludes(this, null))
        {
            if (exclude is not null) known[exclude] = exclude;
        }
        if (newSim is not null && _sim is not null) known[_sim] = newSim;
        Simulation sim = newSim ?? _sim ?? throw new InvalidOperationException("Cannot clone a SimObject that was removed.");

        var keys = new Dictionary<InvokableKey, InvokableKey>();
        SimObject copy = CVCloner.Clone(this, SerializableTypes.Instance, known, Replace)!;
        List<SimObject> copies = [];
        bool isReady = false;
        try
        {
            copy.Register(sim, this, copies);
            OnPostCloned(copy);
            copy.PostDeserialize();
            copies.ForEach(static one => one.InitEventHandlers());
            isReady = true;
        }
        finally
        {
            if (!isReady) copies.ForEach(static one => one.Discard());
        }
        _parent?.AddChild(copy);
        foreach (SimObject one in copies)
        {
            if (one._sim is not null) sim.Announce(one, true);
        }
        return copy;

        bool Replace(object original, out object? replacement)
        {
            replacement = null;
            switch (original)
            {
                case InvokableKey key:
                    if (!keys.TryGetValue(key, out InvokableKey newKey)) keys[key] = newKey = sim.GenerateInvokableKey();
                    replacement = newKey;
                    return true;
                // A token of another object is shared: whatever ends with that object ends for the copy, too.
                case SerializableCallbackToken token when !HasToken(token):
                    if (newSim is null) replacement = token;
                    return true;
                case SimObject other when other != this && !IsAncestorOf(other):
                    if (newSim is null) replacement = other;
                    return true;
                default:
                    return original is BindableList<QueuedActionCommand>;
            }
        }
    }

    private bool HasToken(SerializableCallbackToken token) => Token == token || _children?.Any(child => child.HasToken(token)) == true;

    /// <summary>Gives ids to a copy and its children, parents first, and the definitions of the originals.</summary>
    private void Register(Simulation sim, SimObject original, List<SimObject> copies)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        Proto = original.Proto;
        _instanceID = sim.AddSimObject(this);
        copies.Add(this);
        CVLinkedList<SimObject>.NodeImpl? child = _children?.First, originalChild = original._children?.First;
        for (; child is not null; (child, originalChild) = (child.Next, originalChild!.Next)) child.Value.Register(sim, originalChild!.Value, copies);
    }
}
