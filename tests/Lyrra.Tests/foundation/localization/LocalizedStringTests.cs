using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests;

/// <summary>Tests that load texts into the program's one manager are in this collection, so that they run one after another.</summary>
[Collection("Loaded data")]
public sealed class LocalizedStringTests : IDisposable
{
    public LocalizedStringTests()
    {
        StringTableManager.Instance.Tables = new TextTables("de-DE")
        {
            ["texts"] = new()
            {
                ["title"] = "Titel",
                ["plain"] = "Don't {{token}} {name}",
                ["price"] = "{0} für {1:N2}",
                ["message"] = "{name}: {n, plural, one {# Stein} other {# Steine}}",
                ["both"] = "{0} {name}",
            },
        };
        StringTableManager.Instance.LoadStringTable("texts", null);
    }

    public void Dispose()
    {
        LocalizedString.MarkInvalidStrings = false;
        StringTableManager.Instance.UnloadStringTable("texts");
        StringTableManager.Instance.Tables = null;
    }

    [Fact]
    public void Texts_are_looked_up_and_filled_in_at_each_display()
    {
        var price = new LocalizedString("price", ["Schwert", 1234.5]);
        Assert.Equal("Schwert für 1.234,50", price.ToString());
        Assert.Equal("Schwert für 1.234,00", price.Format("Schwert", new VarValue(1234L)).ToString());
        Assert.Equal("Don't {{token}} {name}", new LocalizedString("plain").Format().ToString());
        Assert.Equal("", new LocalizedString().ToString());
        Assert.Equal("1.234", LocalizedString.FormatNumber(1234));

        StringTableManager.Instance.UnloadStringTable("texts");
        Assert.Equal("No translation found for string ID price in any loaded string tables", price.ToString());
    }

    [Theory]
    [MemberData(nameof(NamedNumbers))]
    public void Numbers_of_every_type_reach_a_message(object? number, string text) =>
        Assert.Equal($"Al: {text}", Message(("name", "Al"), ("n", number)).ToString());

    public static TheoryData<object?, string> NamedNumbers => new()
    {
        { 1, "1 Stein" }, { 3_000_000_000L, "3.000.000.000 Steine" }, { (byte)2, "2 Steine" },
        { 2.5f, "2,5 Steine" }, { 0.1m, "0,1 Steine" },
        { FixedPointNumber.Create(2.5), "2,5 Steine" }, { FixedPointNumber.Create(5_000_000_000L), "5.000.000.000 Steine" },
        { new Gettable(7), "7 Steine" }, { null, "0 Steine" }, { true, "0 Steine" }, { DayOfWeek.Friday, "0 Steine" },
    };

    [Fact]
    public void An_argument_never_becomes_part_of_the_pattern()
    {
        Assert.Equal("{n}: 1 Stein", Message(("name", "{n}"), ("n", 1)).ToString());
        var both = new LocalizedString("both", ["{name}"]) { NamedParams = new() { ["name"] = "it''s {0}" } };
        Assert.Equal("{name} it''s {0}", both.ToString());
    }

    [Fact]
    public void A_text_among_its_own_arguments_adds_nothing()
    {
        var text = new LocalizedString("price", new object?[2]);
        text.Params![0] = text;
        text.Params[1] = 1;
        Assert.Equal(" für 1,00", text.ToString());
        Assert.True(text.Valid);

        LocalizedString chain = text;
        for (int i = 0; i < 100_000; i++) chain = new LocalizedString("both", [chain]);
        Assert.False(chain.Valid);
    }

    [Fact]
    public void Only_translated_texts_are_valid_and_only_those_by_id_can_be_stored()
    {
        LocalizedString raw = "raw", title = new("title");
        (LocalizedString Text, bool Valid, string? Refused)[] rows =
        [
            (title, true, null),
            (title.Format(1, title, "", null, new Gettable(2)), true, null),
            (title.Format("raw"), false, "Cannot serialize an invalid LocalizedString (Titel)"),
            (Message(("name", raw)), false, "Cannot serialize an invalid LocalizedString (raw: {n})"),
            (raw, false, "Cannot serialize an invalid LocalizedString (raw)"),
            (LocalizedString.Empty, true, "Cannot serialize composed LocalizedString ()"),
            (LocalizedString.Join([title, title], " "), true, "Cannot serialize composed LocalizedString (Titel Titel)"),
            (LocalizedString.Join([title, raw], " "), false, "Cannot serialize an invalid LocalizedString (Titel raw)"),
        ];
        foreach ((LocalizedString text, bool valid, string? refused) in rows)
        {
            Assert.Equal((valid, refused is null), (text.Valid, text.CanBeStored));
            Assert.Equal(refused, Record.Exception(((ICVSerializable)text).PreObjectSerialize)?.Message);
        }
    }

    [Fact]
    public void A_stored_text_comes_back_valid()
    {
        var written = new Members();
        LocalizedString text = Message(("name", "Al"), ("n", 1));
        ((ICVSerializable)text).Serialize(written);
        Assert.Equal(["ID", "NamedParams"], written.Select(member => member.Key));

        ICVSerializable copy = new LocalizedString();
        foreach ((string member, object? value) in written) copy.Deserialize(0, member, value);
        copy.PostObjectDeserialize();
        Assert.Equal("Al: 1 Stein", copy.ToString());
        Assert.True(((LocalizedString)copy).Valid);
    }

    [Fact]
    public void Raw_texts_can_be_marked()
    {
        LocalizedString.MarkInvalidStrings = true;
        Assert.Equal("<color=red><b>!!!</b></color><s>abc</s><color=red><b>!!!</b></color>", LocalizedString.Invalid("abc"));
        Assert.Equal("", LocalizedString.Empty);
        LocalizedString.MarkInvalidStrings = false;
        Assert.Equal("abc", LocalizedString.Invalid("ab") + "c");
        Assert.Same(LocalizedString.Empty, LocalizedString.Invalid(null) + (LocalizedString?)null);
        Assert.Null((string?)(LocalizedString?)null);
    }

    [Theory]
    [InlineData("", "delimiter_")]
    [InlineData(", ", null)]
    public void Only_white_space_joins(string delimiter, string? name)
    {
        Assert.Equal(name, Assert.ThrowsAny<ArgumentException>(() => LocalizedString.Join([], delimiter)).ParamName);
        Assert.Same(LocalizedString.Empty, LocalizedString.Join(null, delimiter));
        Assert.True(LocalizedString.Join([], " ").IsNullOrEmpty());
    }

    [Fact]
    public void Scripts_read_the_id_and_call_the_text_or_its_format()
    {
        var text = new LocalizedString("price");
        Assert.True(text.ScriptTryGet("id", out object? id));
        Assert.True(text.ScriptTryGet("format", out object? format));
        Assert.False(text.ScriptTryGet("ID", out _));
        Assert.Equal("price", id);
        foreach (object? function in (object?[])[text, format])
        {
            object?[] lent = ["Helm", 2];
            Assert.True(((IScriptInvokable)function!).TryInvoke(out object? result, null, lent));
            Array.Clear(lent);
            Assert.Equal("Helm für 2,00", result!.ToString());
        }
    }

    [Fact]
    public void An_id_can_stand_before_its_text()
    {
        string text = LocalizedString.EmbedID("The Tower", "title");
        Assert.Equal("[[title]]The Tower", text);
        Assert.Equal("title", LocalizedString.ComputeHash(text, true));
        Assert.True(LocalizedString.CheckForEmbeddedID(text, out _, out string rest));
        Assert.Equal("The Tower", rest);
        Assert.Equal("-814541618", LocalizedString.ComputeHash("abc", false));
    }

    private static LocalizedString Message(params (string Name, object? Value)[] arguments) =>
        new("message", arguments.ToDictionary(argument => argument.Name, argument => argument.Value));

    private sealed class Gettable(object? value) : IGettable
    {
        public object? Get() => value;
    }

    private sealed class Members : Dictionary<string, object?>, ICVMemberSerializer
    {
        public void SerializeMember(string member, object? instance) => Add(member, instance);
    }
}
