/*
 * Holds the sample types that the container tests store and the registry that makes them known.
 * The classes build on Person, whose member list its subclasses inherit, and differ in how they
 * react to errors, versions or registration. Badge and Point are structs that show the two other
 * ways: by named members, or as raw bytes. A new sample type, or a new list, array or dictionary
 * of one, needs its own line in the constructor.
 */
using System;
using System.Collections.Generic;
using System.IO;
using CV.Core;

namespace Lyrra.Tests.Serialization;

/// <summary>Types to be stored in tests. The program's own registry holds none of them.</summary>
internal sealed class TestTypes : CVSerializableTypeRegistry
{
    public static readonly TestTypes Instance = new();

    private TestTypes()
    {
        RegisterObjectType<Person>();
        RegisterObjectType<Moody>();
        RegisterObjectType<Versioned>();
        RegisterObjectType<Badge>();
        RegisterObjectType<Point>();
        RegisterObjectType<Colors>();
        // Written in full because System.Random is in scope too and the short name would be
        // ambiguous.
        RegisterObjectType<CV.Core.Random>();
        Register<Base>();
        RegisterObjectType<Derived>();
        RegisterListType<Base>();
        RegisterListType<string>();
        RegisterListType<Point>();
        // The argument is the number of dimensions, so this is int[,].
        RegisterArrayType<int>(2);
        RegisterArrayType<Person>(2);
        RegisterDictionaryType<string, int>();
        RegisterDictionaryType<object, object>();
        RegisterDictionaryType<Colors, string>();
    }
}

/// <summary>
/// Values can be combined: Red | Green is 3.
/// </summary>
[Flags]
internal enum Colors { None = 0, Red = 1, Green = 2 }

internal class Person : StoredObject
{
    public string? Name;
    public int Age;
    public object? Likes;
    /// <summary>
    /// Isn't in _members, so it isn't stored: a copy starts at 0 and shows how often the callback
    /// came.
    /// </summary>
    public int PostReads;

    private static readonly StoredMembers<Person> _members = new()
    {
        { "Name", o => ref o.Name },
        { "Age", o => ref o.Age },
        { "Likes", o => ref o.Likes },
    };

    protected override StoredMembers Members => _members;

    public override void PostObjectDeserialize() => PostReads++;
}

/// <summary>Can do without what couldn't be read.</summary>
internal class Moody : Person
{
    /// <summary>
    /// Names of the members that failed, in the order of the errors; not stored.
    /// </summary>
    public List<string> Lost = [];

    /// <summary>
    /// Answers true for whatever member fails, after noting its name.
    /// </summary>
    public override bool MemberDeserializationError(string member, Exception exception)
    {
        Lost.Add(member);
        return true;
    }
}

internal class Versioned : Person
{
    /// <summary>
    /// Not a stored member, so a copy has 3 again whatever the written object had.
    /// </summary>
    public byte Version = 3;

    public override byte VERSION => Version;
}

internal class Base : Person;

internal class Derived : Base;

/// <summary>
/// The constructor of TestTypes has no line for it, which makes it a type that the registry wasn't
/// told of.
/// </summary>
internal class Unregistered : Person;

/// <summary>A struct that is stored member by member.</summary>
internal struct Badge : ICVSerializable
{
    public int Number;
    public object? Owner;

    public readonly byte VERSION => 0;

    public readonly void PreObjectSerialize() { }

    public readonly void Serialize(ICVMemberSerializer serializer)
    {
        serializer.SerializeMember("Number", Number);
        serializer.SerializeMember("Owner", Owner);
    }

    /// <summary>
    /// Changes the struct in place, so a caller must work on the boxed instance through the
    /// interface; a change to an unboxed copy would be lost. Each name other than "Number" ends up
    /// in Owner.
    /// </summary>
    public void Deserialize(byte version, string member, object? value)
    {
        if (member == "Number") Number = StoredMember.Convert<int>(value);
        else Owner = value;
    }

    public readonly void PostObjectDeserialize() { }

    public readonly bool MemberDeserializationError(string member, Exception exception) => true;
}

/// <summary>A struct that writes its own bytes.</summary>
internal struct Point : ICVSerializableValue
{
    public short X;
    public short Y;

    public readonly void Serialize(BinaryWriter writer)
    {
        writer.Write(X);
        writer.Write(Y);
    }

    /// <summary>
    /// Nothing names the values, so they are told apart by order alone. The tuple is evaluated from
    /// left to right, which reads X first, as Serialize wrote it.
    /// </summary>
    public void Deserialize(BinaryReader reader) => (X, Y) = (reader.ReadInt16(), reader.ReadInt16());
}
