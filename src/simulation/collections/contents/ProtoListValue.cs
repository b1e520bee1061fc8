/*
 * Makes a list value from an expression that is evaluated at once, during creation, without
 * waiting for the dependency token. Only a result that is an IList becomes content; anything else,
 * a failed evaluation included, leaves null for ListValue.
 */
using System.Collections;
using CV.Core;

namespace CV.Ivra;

public class ProtoListValue : ProtoValue
{
    public Expression? Value;

    public static new readonly StoredMembers<ProtoListValue> Stored = new(ProtoValue.Stored)
    {
        { "Value", "value", proto => ref proto.Value },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>Without an initial content that is a list, it starts empty.</summary>
    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        object? content = null;
        Value?.TryEvaluateSafely(context, out content, null, unwrap: true);
        var list = new ListValue(content as IList, scope);
        list.Init(this, context);
        return list;
    }
}
