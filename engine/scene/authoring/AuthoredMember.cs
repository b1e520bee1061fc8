using System;
using System.Linq.Expressions;
using System.Reflection;
using System.Text.Json;

namespace Stage;

/// <summary>An authored field or property.</summary>
public sealed class AuthoredMember
{
    private readonly MemberInfo _member;

    internal AuthoredMember(MemberInfo member, Type type)
    {
        _member = member;
        Type = type;
        Name = JsonNamingPolicy.CamelCase.ConvertName(member.Name.TrimStart('_'));
        IsPlain = AuthoredType.IsPlain(type);
    }

    /// <summary>As data files write it: with a small first letter, and without the underscore of a private field.</summary>
    public string Name { get; }

    public Type Type { get; }

    /// <summary>False where code relies on something being there. It is only asked for what a file leaves empty.</summary>
    internal bool CanBeEmpty
    {
        get
        {
            var context = new NullabilityInfoContext();
            NullabilityInfo info = _member is FieldInfo variable ? context.Create(variable) : context.Create((PropertyInfo)_member);
            return info.WriteState != NullabilityState.NotNull;
        }
    }

    /// <summary>Whether a copy may hold the very same value.</summary>
    internal bool IsPlain { get; }

    public object? Get(object owner) =>
        _member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)_member).GetValue(owner);

    /// <summary>A struct has to come in its box.</summary>
    public void Set(object owner, object? value)
    {
        if (_member is FieldInfo field) field.SetValue(owner, value);
        else ((PropertyInfo)_member).SetValue(owner, value);
    }

    internal Expression Of(Expression owner) => Expression.MakeMemberAccess(Expression.Convert(owner, _member.DeclaringType!), _member);
}
