using System.Collections;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

public class ProtoDictionaryValue : ProtoValue
{
    public Expression? Value;

    public static new readonly StoredMembers<ProtoDictionaryValue> Stored = new(ProtoValue.Stored)
    {
        { "Value", "value", proto => ref proto.Value },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>A dictionary that belongs to something else is shared with it, not copied.</summary>
    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        IDictionary? content = Value?.Evaluate<IDictionary?>(context);
        // A literal and the empty dictionary have no owner who would want to see the changes: they are copied.
        if (Value is LiteralExpression || content == ScriptFunctions.Dict()) content = new Dictionary<object, object?>().Merge(content);
        var dictionary = new DictionaryValue(content, scope);
        dictionary.Init(this, context);
        return dictionary;
    }
}
