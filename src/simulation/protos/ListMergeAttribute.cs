using System;
using System.Collections;
using CV.Core;

namespace CV.Ivra;

/// <summary>How story tools combine a list with the one that its definition inherits.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class ListMergeAttribute : Attribute
{
    /// <param name="destination_">The list that takes the items. It is made where it is missing.</param>
    public void Merge(MemberReference destination_, MemberReference source_)
    {
        ListMerge policy = GetPolicy(destination_);
        if (policy == ListMerge.Replace || source_.Value is not IList source) return;
        if (destination_.Value is not IList destination)
            destination_.Value = destination = (IList)Activator.CreateInstance(destination_.Type!)!;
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
public sealed class ListMergeMemberAttribute(string member_) : ListMergeAttribute
{
    protected override ListMerge GetPolicy(MemberReference destination) =>
        MemberReference.Create(destination.Target, member_).Get<ListMerge>();
}

public enum ListMerge
{
    Replace = 0,
    Append = 1,
    Prepend = 2,
}
