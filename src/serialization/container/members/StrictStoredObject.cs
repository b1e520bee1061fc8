using System;

namespace CV.Core;

/// <summary>A stored object that refuses members it doesn't know, instead of ignoring them.</summary>
public abstract class StrictStoredObject : StoredObject
{
    public override void Deserialize(byte version_, string member_, object? value_)
    {
        if (!Members.Deserialize(this, member_, value_)) throw new InvalidOperationException($"unexpected member '{member_}'");
    }
}
