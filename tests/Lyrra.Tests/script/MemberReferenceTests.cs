using System;
using System.Collections.Generic;
using System.Reflection;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class MemberReferenceTests
{
    private readonly Thing _thing = new();

    [Fact]
    public void Members_are_read_written_and_converted()
    {
        MemberReference hidden = MemberReference.Create(_thing, "_hidden"), size = MemberReference.Create(_thing, nameof(Thing.Size));
        hidden.SetAs("12");
        size.Value = 8L;
        ((ISettable)size).Set("9");
        Rows.AreEqual(
            (12, _thing.Hidden), (12, hidden.GetValue()), (9L, size.Get<long>()), ("9", size.GetAs<string>()),
            (false, size.TrySet(1)), (true, size.Is<long>()),
            ("item 4", MemberReference.Create(_thing, "Item", 4).GetValue()),
            ("gogo", MemberReference.Create(_thing, nameof(Thing.Repeat), "go").Value),
            ("go", MemberReference.Create<Thing>(nameof(Thing.Motto)).Value),
            (false, MemberReference.TryCreate(out _, _thing, "Missing")));
    }

    [Fact]
    public void What_a_member_does_not_allow_is_an_error_that_names_it()
    {
        MemberReference size = MemberReference.Create(_thing, nameof(Thing.Size));
        MemberReference nothing = MemberReference.Create(_thing, nameof(Thing.Nothing));
        (string Message, Action Call)[] rows =
        [
            ("Invalid parameters for MemberReference!", () => MemberReference.Create(_thing, nameof(Thing.Repeat))),
            ("Invalid parameters for MemberReference!", () => MemberReference.Create(_thing, nameof(Thing.Repeat), [null])),
            ("MemberReference is not readable.", () => nothing.GetValue()),
            ("MemberReference is not writable.", () => nothing.SetValue(1)),
            ("MemberReference is not writable.", () => MemberReference.Create(_thing, nameof(Thing.ReadOnly)).SetValue(1)),
            ("Failed to set MemberRef Size (Int64) to many", () => size.SetAs("many")),
            ("Incorrect Type!", () => size.Get<string>()),
            ("memberName_", () => MemberReference.Create(_thing, "")),
        ];
        foreach ((string message, Action call) in rows) Assert.Equal(message, Record.Exception(call)?.Message);
        Assert.Equal("Conversion Error string -> long", Record.Exception(() => size.SetAs("many"))?.InnerException?.Message);
    }

    [Fact]
    public void Methods_are_told_apart_by_their_exact_signature()
    {
        const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;
        Type type = typeof(Thing);
        MethodInfo twice = type.CVGetMethod<Func<long, long>>(nameof(Thing.Twice), Public)!;
        Assert.Equal(typeof(long), twice.ReturnType);
        Assert.Null(type.CVGetMethod<Func<int, int>>(nameof(Thing.Twice), Public));
        Assert.Equal(typeof(Func<long, long>), twice.GetSignature());
        Assert.Equal(typeof(Action), type.GetMethod(nameof(Thing.Nothing))!.GetSignature());
        Assert.True(twice.HasSignature(typeof(long), [typeof(long)], true, true));
        Assert.False(twice.HasSignature(null, [typeof(long)], false, false));
    }

    [Fact]
    public void Generic_bases_and_interfaces_are_found_by_their_definition()
    {
        Assert.True(typeof(ScopedBindableDictionary<string, int>).TryGetGenericBaseType(typeof(BindableDictionary<,>), out Type? found));
        Assert.Equal(typeof(BindableDictionary<string, int>), found);
        Assert.True(typeof(List<int>).TryGetGenericInterface(typeof(IEnumerable<>), out found));
        Assert.Equal(typeof(IEnumerable<int>), found);
        Assert.False(typeof(List<int>).TryGetGenericInterface(typeof(IDictionary<,>), out _));
        Assert.Throws<ArgumentException>(() => typeof(List<int>).TryGetGenericInterface(typeof(IEnumerable<int>), out _));
    }

    private class Thing
    {
        private int _hidden = 3;

        public int Hidden => _hidden;

        public static string Motto { get; set; } = "go";

        public long Size { get; set; } = 7;

        public int ReadOnly => 1;

        public string this[int index] => "item " + index;

        public int Twice(int n, int plus = 1) => n * 2 + plus;

        public long Twice(long n) => n * 2;

        public string Repeat(string text, int count = 2) => string.Concat(System.Linq.Enumerable.Repeat(text, count));

        public void Nothing()
        {
        }
    }
}
