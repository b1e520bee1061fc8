using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Tags in the order in which they were added, in lower case. A tag that was added twice has to be removed twice. To scripts, every name
/// is a member that tells whether the tag is there, and a call tests an expression of such names, &amp;&amp;, || and !.
/// </summary>
public class TagCollection : StoredObject, IEnumerable<string>, IBindable, IScriptInspectable, IScriptInvokable
{
    private static readonly Context _booleanContext_ = Context.Create()
        .SetFunction("infix &&", ScriptFunctions.And, evaluateArgs: false)
        .SetFunction("infix ||", ScriptFunctions.Or, evaluateArgs: false)
        .SetFunction("prefix !", ScriptFunctions.Not);

    private CVLinkedList<string> _tags = new();
    private Context? _invokeContext;

    public static readonly StoredMembers<TagCollection> Stored = new()
    {
        { "_tags", collection => ref collection._tags },
    };

    public TagCollection()
    {
    }

    public TagCollection(params IEnumerable<string?>? tags) => Add(tags);

    protected override StoredMembers Members => Stored;

    public bool Any => _tags.Count > 0;

    /// <summary>Each tag once.</summary>
    public List<string> Tags => _tags.Distinct().ToList();

    public List<string> AllTags => _tags.ToList();

    public bool this[string? tag] => Contains(tag);

    public WeakEvent OnChange { get => _tags.OnChange; set => _tags.OnChange = value; }

    /// <summary>Whether the tag is there; with "!" before it, whether it isn't.</summary>
    public bool Contains(string? tag)
    {
        if (string.IsNullOrEmpty(tag)) return false;
        return tag[0] == '!' ? !_tags.Contains(Normalize(tag[1..])) : _tags.Contains(Normalize(tag));
    }

    /// <summary>Adds every tag of a text with commas. They leave again when the token fires.</summary>
    public void Add(string? tag, ICallbackToken? token = null)
    {
        foreach (string part in Split(tag)) _tags.AddLast(part, token);
    }

    public void Add(IEnumerable<string?>? tags, ICallbackToken? token = null)
    {
        foreach (string? tag in tags ?? []) Add(tag, token);
    }

    /// <summary>Leaves out what is there already, letter for letter.</summary>
    public void AddUnique(IEnumerable<string?>? tags, ICallbackToken? token = null)
    {
        foreach (string? tag in tags ?? [])
        {
            if (tag != null && !_tags.Contains(tag)) Add(tag, token);
        }
    }

    /// <summary>Removes every tag of a text with commas, each once.</summary>
    public void Remove(string? tag)
    {
        foreach (string part in Split(tag)) _tags.Remove(part);
    }

    public void Remove(IEnumerable<string?>? tags)
    {
        foreach (string? tag in tags ?? []) Remove(tag);
    }

    public void Clear() => _tags.Clear();

    /// <summary>Raises what goes wrong in the test.</summary>
    public bool Test(TagTest test) => test.Expression!.Evaluate<bool>(InvokeContext);

    /// <summary>Takes the name of a tag or a test, which is false when it fails.</summary>
    public bool ScriptTryGet(object? key, out object? result)
    {
        Expression? test = key is TagTest { Expression: var stored } ? stored : key.UnwrapGettable() as Expression;
        result = Boxed.Of(test is not null
            ? test.EvaluateAs<bool>(InvokeContext)
            : Contains(ScriptConvert.ConvertOrDefault<string>(key)));
        return true;
    }

    bool IScriptInvokable.EvaluateArgs => false;

    bool IScriptInvokable.TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        if (args.Length == 2) return ScriptTryGet(args[1], out result);
        errors?.Add($"Invalid number of arguments to {nameof(TagCollection)}.TryInvoke. Expected 2, got {args.Length}.");
        result = null;
        return false;
    }

    public void AddDependency(IBindable? value) => _tags.AddDependency(value);

    public void RemoveDependency(IBindable? value) => _tags.RemoveDependency(value);

    public IEnumerator<string> GetEnumerator() => _tags.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private Context InvokeContext => _invokeContext ??= Context.Create(_booleanContext_, this);

    private static IEnumerable<string> Split(string? tag) => (tag ?? "").Split(',').Select(Normalize).Where(part => part.Length > 0);

    private static string Normalize(string tag) => tag.ToLowerInvariant().Trim();
}

/// <summary>A condition on tags, such as <c>red &amp;&amp; !blue</c>, for <see cref="TagCollection.Test"/>.</summary>
public class TagTest : StoredObject
{
    public static readonly StoredMembers<TagTest> Stored = new()
    {
        { "Expression", test => ref test._expression },
    };

    private Expression? _expression;

    public TagTest()
    {
    }

    public TagTest(Expression? expression) => _expression = expression;

    public Expression? Expression => _expression;

    protected override StoredMembers Members => Stored;

    public override string ToString() => $"tag_test({Expression?.Source})";
}
