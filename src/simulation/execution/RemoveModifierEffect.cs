using System;
using System.IO;
using CV.Core;

namespace CV.Ivra;

/// <summary>Takes modifiers off a value again: those of an id, or all.</summary>
public class RemoveModifierEffect : Effect
{
    private Expression? _id, _resource;

    public static new readonly StoredMembers<RemoveModifierEffect> Stored = new(Effect.Stored)
    {
        { "ID", effect => ref effect._id },
        { "Resource", effect => ref effect._resource },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (!_resource.TryFind(context, out object? found)) return;
        if (ScriptConvert.ConvertOrDefault<IModifiedValue>(found) is not { } value)
        {
            if (_resource is OptionalExpression) return;
            throw new InvalidDataException($"No IModifiedValue found! {_resource}");
        }

        string? id = _id?.Evaluate<string>(context), scope = context.ScriptGetOrDefault<string>("value_scope");
        if (scope != value.Scope)
        {
            throw new InvalidOperationException(
                $"Attempting to remove modifiers with id: \"{id}\" from ({_resource}) with scope ({value.Scope}) "
                + $"with a remove_modifier effect in scope ({scope})");
        }

        value.Modifiers.Remove(id);
    }
}
