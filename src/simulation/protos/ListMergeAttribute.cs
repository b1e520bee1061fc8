using System;
using System.Collections;
using CV.Core;

namespace CV.Ivra;

/// <summary>How story tools combine a list with the one that its definition inherits.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class ListMergeAttribute : Attribute
{
    /// <param name="to">The list that takes the items. It is made where it is missing.</param>
    public void Merge(MemberReference to, MemberReference from)
    {
        ListMerge policy = GetPolicy(to);
        if (policy == ListMerge.Replace || from.Value is not IList source) return;
        if (to.Value is not IList destination)
            to.Value = destination = (IList)Activator.CreateInstance(to.Type!)!;
        int place = policy == ListMerge.Prepend ? 0 : destination.Count;
        foreach (object? item in source) destination.Insert(place++, item);
    }

    protected abstract ListMerge GetPolicy(MemberReference destination);
}

public sealed class ListMergeAppendAttribute : ListMergeAttribute
{
    protected override ListMerge GetPolicy(MemberReference destination) => ListMerge.Append;
}

public sealed class ListMergePrependAttribute : ListMergeAttribute
{
    protected override ListMerge GetPolicy(MemberReference destination) => ListMerge.Prepend;
}

public sealed class ListMergeReplaceAttribute : ListMergeAttribute
{
    protected override ListMerge GetPolicy(MemberReference destination) => ListMerge.Replace;
}

/// <summary>Leaves it to a member beside the list.</summary>
public sealed class ListMergeMemberAttribute(string member) : ListMergeAttribute
{
    protected override ListMerge GetPolicy(MemberReference destination) =>
        MemberReference.Create(destination.Target, member).Get<ListMerge>();
}

public enum ListMerge
{
    Replace = 0,
    Append = 1,
    Prepend = 2,
}
