using System;
using System.Collections.Generic;

namespace Stage.Content;

/// <summary>The values that a file gives to the fields of one object.</summary>
internal sealed class FieldValues(FileLocation location)
{
    private readonly List<(AuthoredMember Member, Value Value)> _fields = [];

    public FileLocation Place => location;

    public bool AreReady => _fields.TrueForAll(item => item.Value.IsReady);

    public void Add(AuthoredMember member, Value value) => _fields.Add((member, value));

    /// <summary>A value that the object doesn't take leaves the others alone.</summary>
    public void Set(object target, Links links)
    {
        foreach ((AuthoredMember member, Value value) in _fields)
        {
            try
            {
                member.Set(target, value.Get(links));
            }
            catch (Exception error)
            {
                Problems.Add(location.Field(member.Name), error.GetBaseException().Message.TrimEnd('.'));
            }
        }

        if (target is IReadFromData whole) Guarded.Run(whole.WhenRead);
    }
}
