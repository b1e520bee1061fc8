using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <remarks>The saved part of an object, and how it comes back after a load.</remarks>
public partial class ScriptedObject
{
    /// <summary>Whether parameters, scope and values are there.</summary>
    private bool _isReadable;

    /// <summary>
    /// Whether they were made for a reader: before the object's own turn after a load, or after it was removed. Then it makes only those
    /// values that are read.
    /// </summary>
    private bool _isAhead;

    /// <summary>Children that couldn't be completed after a load, and that the definition gives up.</summary>
    private List<SimObject>? _deadChildren;

    public static new readonly StoredMembers<ScriptedObject> Stored = new(SimObject.Stored)
    {
        { "_generated", "generated", o => ref o._generated },
        { "_protoScriptName", o => ref o._protoScriptName },
        { "_values", o => ref o._values },
        { "QueuedActions", o => ref o._queuedActions },
        new ScriptMembers<ScriptedObject>()
            .Function("can_execute", o => o.ScriptCanExecute)
            .Value("context", o => o.EnsureReadable().Context)
            .Function("eval_req", o => o.ScriptEvaluateRequirement)
            .Value("params", o => o.EnsureReadable().Params)
            .Settable("parent", o => o.Parent, (o, parent) => o.Parent = parent, o => o.Context.ScriptGetOrDefault<string>("value_scope"))
            .Value("queued_actions", o => o.GetOrCreateQueuedActions())
            .Value("script_name", o => o.ScriptName)
            .Value("strings", o => o.EnsureReadable().Strings)
            .Value("values", o => o.Values),
    };

    internal override bool CanBePlayed => _isReadable && base.CanBePlayed;

    protected override StoredMembers Members => Stored;

    protected override void OnPostDeserialize()
    {
        if (ProtoScripted is null) throw new InvalidOperationException("Failed deserializing ScriptedObject");
        EnsureReadable();
        _isAhead = false;
        if (_missing!.Count > 0)
        {
            // Another object may have asked for this one before all was there that this one reads.
            _missing.Clear();
            InitParams();
            InitDispatch();
        }
        _values?.StopWaiting(_missing);
        _values?.SetOnChangeContext(Context);
        ReportMissing();
    }

    protected override void OnChildPostDeserializeFailure(SimObject child, Exception error)
    {
        if (ProtoScripted?.Requirements.GetOrDefault("remove_child_on_error")?.Evaluate(EnsureReadable().Context.With("child", child), null) == true)
            (_deadChildren ??= []).Add(child);
        else base.OnChildPostDeserializeFailure(child, error);
    }

    protected override void OnPostChildrenDeserialized()
    {
        List<SimObject>? dead = _deadChildren;
        _deadChildren = null;
        dead?.ForEach(static child => child.GiveUp());
        if (Sim is null) return;
        foreach (SimObject child in Children)
        {
            if (child is ScriptedObject { TakesParentActions: true } scripted) (_dispatchChildren ??= new()).AddLast(scripted);
        }
    }

    /// <summary>After a load, scripts may ask an object before its turn has come, or one that was removed.</summary>
    private ScriptedObject EnsureReadable()
    {
        if (_isReadable || Proto is null || !IsKnown) return this;
        _isAhead = true;
        InitNonSerialized();
        // The turn of one that was removed never comes.
        if (Sim is null) Stage.Guarded.Run(ReportMissing);
        return this;
    }
}
