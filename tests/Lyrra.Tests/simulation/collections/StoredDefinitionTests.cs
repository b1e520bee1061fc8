/*
 * Pins down how value definitions are written, read back and seen by scripts. One test compares
 * the serialized text of a definition with a stored constant in both directions, one checks the
 * order of the member tables in the Stored properties, and one reads members through their script
 * keys. The first two fail when the names or the order of the members they cover change.
 */
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class StoredDefinitionTests
{
    private const string StoredHp =
        "BAIA04sFB/OjBiYAAAUAAAAJTWF4QXR0cmliBl92YWx1ZQVWYWx1ZQROYW1lAmhwAwAAACIAAAAAAAMAAAAAAP//AQAAAAIAAAD//wIAAAADAAAA8f8EAAAAEgAAAAEA" +
        "AQABAAAA9/8UAAAAAAAAABIAAAABAAEAAQAAAPf/CgAAAAAAAAD//wAAAAA=";

    [Fact]
    public void Definitions_keep_their_stored_form()
    {
        var hp = new ProtoIntValue { Name = "hp", Value = new LiteralExpression(10L), MaxAttrib = new LiteralExpression(20L) };
        Assert.Equal(StoredHp, CVSerializer.SerializeAndBase64Encode(hp, SerializableTypes.Instance));

        // Cached was not set on the written definition, so true is what a reader gets without it.
        ProtoIntValue read = CVDeserializer.Base64DecodeAndDeserialize<ProtoIntValue>(StoredHp, SerializableTypes.Instance)!;
        Assert.Equal(("hp", "10", "20", true), (read.Name, read.Value!.ToString(), read.MaxAttrib!.ToString(), read.Cached));
    }

    [Fact]
    public void Members_are_written_by_name_without_regard_to_case_and_before_those_of_the_base_class()
    {
        StoredMembers[] classes =
        [
            ProtoIntValue.Stored, ProtoRegen.Stored, ProtoVarValue.Stored, ProtoModifiedLong.Stored, ProtoInterval.Stored,
            ProtoMirroredValue.Stored, ProtoFunc.Stored, ProtoFilterValue.Stored, ProtoBitfieldSet.Stored,
            ProtoValueCollection.Stored, ProtoValueCollectionsByID.Stored, ProtoSharedObject.Stored,
        ];
        string[] baseMembers = [.. ProtoValue.Stored.Select(member => member.Name), "ProtoID"];
        foreach (StoredMembers members in classes)
        {
            // Own members end at the first name of the base class. Tags is let through because it
            // may be an own member too; Admin, which comes before Tags in the base, still ends the
            // run.
            string[] own = [.. members.Select(member => member.Name).TakeWhile(name => !baseMembers.Contains(name) || name == "Tags")];
            Assert.NotEmpty(own);
            Assert.Equal(own.OrderBy(name => name.ToLowerInvariant(), System.StringComparer.Ordinal), own);
        }
        // Value sorts after Admin but stands first, as it is not one of the base members; Name and
        // IsBase follow Tags outside the alphabetical order.
        Assert.Equal("Value Admin CsModify CsShow DependsOn LazyDefault OnChange Params Strict Tags Name IsBase".Split(' '),
            ProtoListValue.Stored.Select(member => member.Name));
    }

    [Fact]
    public void Scripts_read_definitions_by_key()
    {
        var regen = new ProtoRegen { Name = "energy", RateAttrib = new LiteralExpression(3L), LazyDefault = true };
        var family = new ProtoValueCollectionsByID { Values = new() { ["energy"] = regen } };
        Rows.AreEqual(
            (regen.RateAttrib, regen.ScriptGet("@rate")),
            (false, regen.ScriptGet("lazy")),
            (true, regen.ScriptGet("lazy_default")),
            (null, regen.ScriptGet("strict")),
            ("energy", regen.ScriptGet("name")),
            (regen, family.ScriptGet("energy")),
            (false, regen.ScriptTryGet("rate", out _)),
            (false, new ProtoValue().ScriptTryGet("value", out _)));
    }
}
