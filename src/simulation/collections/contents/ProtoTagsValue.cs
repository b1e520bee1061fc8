using CV.Ivra;

namespace CV.Core;

public class ProtoTagsValue : ProtoNamed, IProtoValue
{
    public bool LazyDefault = true;

    /// <summary>The tags that a new value has.</summary>
    public Expression? Value;

    /// <summary>Gives the tags anew at each read, in place of a value that can be changed.</summary>
    public Expression? Exp;

    public static new readonly StoredMembers<ProtoTagsValue> Stored = new(ProtoNamed.Stored)
    {
        { "Exp", proto => ref proto.Exp },
        { "LazyDefault", proto => ref proto.LazyDefault, true },
        { "Value", proto => ref proto.Value },
    };

    public bool Lazy => LazyDefault;

    protected override StoredMembers Members => Stored;

    public IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_) => Exp is { } exp
        ? new Getter<TagCollection>(() => new TagCollection(TagsValue.NamesIn(exp.Evaluate(context))))
        : new TagsValue(TagsValue.NamesIn(Value?.Evaluate(context))) { Scope = scope, SavesNone = Value is not null };

    public IGettable CreateValueInstance<T>(IScriptInspectable? context, string? scope, CallbackToken dependencyToken) =>
        CreateValueInstance(context, scope, dependencyToken);
}
