/*
 * Tests two helpers for types. TypeLookup gives the value of the nearest registered type, be it
 * the type itself, a base class, an interface or an open generic type, and DeclarationName spells
 * a type as text.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class TypeLookupTests
{
    [Fact]
    public void The_nearest_registered_type_answers()
    {
        var names = new TypeLookup<string>();
        names.Add(typeof(IEnumerable), "sequence");
        names.Add(typeof(Exception), "error");
        names.Add(typeof(ArgumentException), "argument");
        // An exact row answers for its own type alone. FormatException derives from
        // SystemException, yet passes this row by and gets "error" from Exception.
        names.Add(typeof(SystemException), "system", TypeMatch.Exact);
        // The open generic type stands for its closed forms, so KeyValuePair<int, int> finds
        // "pair".
        names.Add(typeof(KeyValuePair<,>), "pair");

        (Type Type, string? Name)[] rows =
        [
            (typeof(ArgumentNullException), "argument"), (typeof(FormatException), "error"), (typeof(SystemException), "system"),
            (typeof(List<int>), "sequence"), (typeof(KeyValuePair<int, int>), "pair"), (typeof(int), null),
        ];
        foreach ((Type type, string? name) in rows)
        {
            Assert.Equal(name != null, names.Lookup(type, out string? found));
            Assert.Equal(name, found);
        }
        // The answer that FormatException just got came from its base class, so an exact lookup
        // must still fail.
        Assert.False(names.Lookup(typeof(FormatException), out _, TypeMatch.Exact));

        // A type that was answered for can still get its own value.
        names.Add(typeof(FormatException), "format");
        Assert.True(names.Lookup(typeof(FormatException), out string? own));
        Assert.Equal("format", own);
        // A second value for the same type is refused instead of replacing the first.
        var error = Assert.Throws<InvalidOperationException>(() => names.Add(typeof(FormatException), "again"));
        Assert.Equal("TypeLookup already contains type: FormatException", error.Message);
    }

    [Fact]
    public void Types_are_named_as_source_code_spells_them()
    {
        (Type Type, string Short, string Full)[] rows =
        [
            (typeof(int[][,]), "int[,][]", "int[,][]"),
            (typeof(FixedPointNumber?), "FixedPointNumber?", "CV.Core.FixedPointNumber?"),
            (typeof(Dictionary<string, List<object>>), "Dictionary<string, List<object>>",
                "System.Collections.Generic.Dictionary<string, System.Collections.Generic.List<object>>"),
            (typeof(List<>), "List<T>", "System.Collections.Generic.List<T>"),
            (typeof(Environment.SpecialFolder), "SpecialFolder", "System.Environment.SpecialFolder"),
        ];
        // Short names leave out the namespace and the enclosing type, full names put both in
        // front, within type arguments too. Types with a keyword, such as string, keep it in both
        // forms.
        foreach ((Type type, string name, string full) in rows)
            Assert.Equal((name, full), (type.DeclarationName(false), type.DeclarationName(true)));
        Assert.Equal("<null>", ((object?)null).GetTypeDeclarationName(true));
    }
}
