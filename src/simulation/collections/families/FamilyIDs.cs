using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>The ids and the names for the members of a family of collections.</summary>
internal abstract class FamilyIDs(IScriptInspectable context)
{
    /// <summary>The ids that can have a member. Null when there is one for each id that is asked for.</summary>
    public HashSet<long>? Admitted { get; protected set; }

    public ProtoIdentifiable[]? ProtoObjects { get; protected set; }

    /// <summary>Changes when there are other ids to read. Null when they stay.</summary>
    public IBindable? Source { get; private set; }

    public static FamilyIDs Of(ProtoValueCollectionsByID proto, IScriptInspectable context) =>
        proto.IDs is not null ? new GivenIDs(proto, context)
        : proto.ProtoObjects is not null ? new DefinitionIDs(proto.ProtoObjects, context)
        : proto.Names is not null ? new NamedIDs(proto.Names, context)
        : new OpenIDs(proto, context);

    /// <summary>Asks the definition anew. One that gives nothing changes nothing.</summary>
    public abstract void Read();

    /// <param name="present">The ids that have a member.</param>
    public virtual string[]? GetNames(IEnumerable<long> present) => null;

    /// <summary>Adds a member's id, and what else is known of it, to the scope of its values.</summary>
    public abstract void Describe(Context scope, long id);

    /// <summary>False for what has no id, or one that can have no member. A key that the definition can't translate has the id 0.</summary>
    public bool TryGetID(object? key, out long id)
    {
        key = key.UnwrapGettable();
        id = 0;
        bool hasID = key.IsNumeric() ? ScriptConvert.TryConvert(key, out id) : key is null || TryTranslate(key, out id);
        return hasID && Admitted?.Contains(id) != false;
    }

    /// <summary>
    /// Puts members into the order of the list of ids or, where any id can have one, of their numbers. An order of coming wouldn't survive a
    /// save.
    /// </summary>
    public IEnumerable<long> Arrange(IEnumerable<long> present) => Admitted ?? (IEnumerable<long>)present.Order();

    protected abstract bool TryTranslate(object key, out long id);

    protected object? Evaluate(Expression expression)
    {
        object? result = expression.Evaluate(context);
        Source = result as IBindable;
        return result.UnwrapGettable();
    }

    /// <summary>The id that an expression of the definition gives for the key, which it knows by this name.</summary>
    protected bool TryTranslate(Expression expression, string name, object key, out long id)
    {
        id = 0;
        return expression.TryEvaluateAs(context.With(name, key), out object? result) && result is not null
            && ScriptConvert.TryConvert(result, out id);
    }
}
