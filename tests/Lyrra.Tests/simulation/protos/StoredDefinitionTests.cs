/*
 * Guards how definitions, scripts and commands are written to Base64 and read back. The table in
 * stored-definitions.txt says for a class which members are written, in what order, and by which
 * keys scripts read them; ReadClasses parses it once into static rows. The theory takes the
 * concrete classes of the table, lets Filler set their members, copies each object through the
 * serializer and compares names, stored text and script access. Other tests pin whole stored
 * strings and the handling of zero values.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Reflection;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class StoredDefinitionTests
{
    /// <summary>
    /// This string and the two after it are the exact Base64 expected for small objects built in
    /// the tests below. A mismatch means that the stored form has changed, and not just the code.
    /// </summary>
    private const string StoredGreeting =
        "BAUA6TyHjGIcJnKrGdioyHNG03u57goAAAYAAAAKRXh0ZW5zaW9ucwRkZW1vDFByb3RvT2JqZWN0cwhncmVldGluZwROYW1lBWhlbGxvBQAAAA4AAAAAAAEAAAAAAP//" +
        "AQAAAA4AAAAEAAEAAQAAAP//AgAAABgAAAACAAIAAgAAAP//AwAAAAQAAADx/wEAAAAOAAAABAABAAMAAAD//wQAAAAOAAAAAwABAAQAAADx/wUAAAD//wAAAAA=";

    private const string StoredPush =
        "BAMAxqTDIIFMpZHzowYmAAAFAAAACkRpYWxvZ1R5cGUEX2tleQZfdmFsdWUNU2NyaXB0ZWRQb3B1cAZTb3VyY2UDAAAADgAAAAAAAQAAAAAA//8BAAAAGAAAAAEAAgABAAAA" +
        "//8CAAAABAAAAPH/AwAAAA4AAAACAAEAAgAAAPH/AwAAAP//AAAAAA==";

    private const string StoredScript =
        "BAYAuAmuwaiCwg05Ycv486MGJrjUY3e4oovBAAAFAAAAB0VmZmVjdHMIRHVyYXRpb24GX3ZhbHVlBE5hbWUGY2hvb3NlBgAAAA4AAAAAAAEAAAAAAP//AQAAABAAAAAFAAIA" +
        "//8CAAAA//8EAAAADgAAAAIAAQABAAAA//8DAAAAEgAAAAMAAQACAAAA9/8BAAAAAAAAAA4AAAAEAAEAAwAAAP//BQAAAA4AAAADAAEAAgAAAPH/BAAAAP//AAAAAA==";

    /// <summary>
    /// Keyed by the last part of the full name, as the table names its classes; a nested class
    /// keeps its outer one, as in Outer+Inner. Two classes in different namespaces with the same
    /// last part would make ToDictionary throw.
    /// </summary>
    private static readonly Dictionary<string, Type> _types = SerializableTypes.Instance.Types
        .Where(type => type.IsAssignableTo(typeof(StoredObject)) && !type.IsGenericType)
        .ToDictionary(type => type.ToString().Split('.')[^1]);

    private static readonly Dictionary<string, ClassRow> _classes = ReadClasses();

    /// <summary>
    /// Abstract classes cannot be instantiated, so their rows give no test case and serve as a base
    /// for others. A row whose name is not in _types throws here, before its test can run.
    /// </summary>
    public static TheoryData<string> Classes => [.. _classes.Keys.Where(name => !_types[name].IsAbstract)];

    /// <summary>Each that has none is told as the row that it needs.</summary>
    [Fact]
    public void Every_definition_has_a_row()
    {
        // Only ProtoBase and what derives from it must have a row; other stored classes are tested
        // if the table lists them.
        string missing = string.Join('\n', _types.Where(static type => type.Value.IsAssignableTo(typeof(ProtoBase)) && !_classes.ContainsKey(type.Key)).Select(RowOf));
        Assert.True(missing.Length == 0, $"data/stored-definitions.txt needs:\n{missing}");
    }

    [Theory, MemberData(nameof(Classes))]
    public void Definitions_are_stored_and_read_by_scripts_member_by_member(string name)
    {
        ClassRow row = _classes[name];
        // The members are filled because one left at zero may go unwritten, and would then be
        // missing from the names compared with the row.
        var written = (StoredObject)new Filler().Make(_types[name], fill: true)!;
        Assert.Equal(row.Members, NamesIn(written));

        StoredObject read = Copy(written);
        Assert.IsType(_types[name], read);
        // Comparing the stored texts covers nested objects too, without any need for equality on
        // the definitions.
        Assert.Equal(Store(written), Store(read));

        foreach (StoredMember member in Filler.MembersOf(read))
        {
            object? value = member.Get(read);
            // Makes sure that the stored member and the public field or property of the same name
            // give the same value; a member without a public one is passed over.
            if (PublicMember(read, member.Name) is { } field) Assert.Equal((member.Name, field()), (member.Name, value));
            // A member marked "-" has no entry in Keys, so its usual spelling is tried to prove
            // that scripts do not get the value by it. A key listed with "+" is exempt, as it may
            // give anything.
            string key = row.Keys.GetValueOrDefault(member.Name) ?? member.Name.Scriptify()!;
            if (row.Keys.ContainsKey(member.Name)) Assert.Equal((key, value), (key, read.ScriptGet(key)));
            else if (!row.OtherKeys.Contains(key)) Assert.NotEqual((key, value), (key, read.ScriptGet(key)));
        }
        // For further keys only their presence is checked, not their value.
        foreach (string key in row.OtherKeys) Assert.True(read.ScriptTryGet(key, out _), key);
    }

    [Fact]
    public void Data_sets_keep_their_stored_form()
    {
        var greeting = new ProtoMap { Name = "demo", ProtoObjects = new() { ["greeting"] = new ProtoNamed { Name = "hello" } } };
        var data = new GameProtoData { Extensions = new() { ["demo"] = greeting } };
        Assert.Equal(StoredGreeting, Store(data));
    }

    [Fact]
    public void Scripts_keep_their_stored_form() => Assert.Equal(StoredScript, Store(new SerialEffect
    {
        Effects =
        [
            new WaitEffect { Duration = new LiteralExpression(1L) }, new SimCommandEffect { Name = new LiteralExpression("choose") },
        ],
    }));

    [Fact]
    public void Dialogs_keep_their_stored_form() =>
        Assert.Equal(StoredPush, Store(new PushDialogEffect { DialogType = Terms.Name("ScriptedPopup") }));

    [Fact]
    public void A_developers_command_carries_its_effect()
    {
        var command = new EffectCommand { ContextObjectID = 3, Effect = new LogEffect { Message = "hello" } };
        // The effect is written under serializedEffect, and reading Effect from the copy must give
        // back its type and message.
        Assert.Equal(["serializedEffect", "ContextObjectID"], NamesIn(command));
        Assert.Equal("hello", Assert.IsType<LogEffect>(Copy(command).Effect).Message);
    }

    /// <summary>
    /// What is not written leaves the copy with the value that its constructor set: a Blend of 0
    /// comes back as -1, and a Scale of zero as One.
    /// </summary>
    [Fact]
    public void A_zero_is_not_stored_and_so_reads_as_what_a_new_definition_has()
    {
        Assert.Equal(FixedPointNumber.One, Copy(new ProtoModel { Scale = default }).Scale);
        Assert.Equal(FVector3.One, Copy(new ProtoAttachment { Scale = default }).Scale);
        Assert.Equal(-1, Copy(new ProtoAnimInfo { Blend = 0 }).Blend);
        Assert.Equal(CVColor.white, Copy(new ProtoLight { Color = default }).Color);
        // A new list writes no Merge, yet one set to Replace must come back as Replace.
        Assert.Equal(ListMerge.Replace, Copy(new ProtoList { Merge = ListMerge.Replace }).Merge);
        Assert.DoesNotContain("Merge", NamesIn(new ProtoList()));
    }

    /// <summary>As <see cref="ReadClasses"/> reads it.</summary>
    private static string RowOf(KeyValuePair<string, Type> type)
    {
        // An abstract class cannot be made and asked for its members, so they are left to be
        // written in by hand.
        if (type.Value.IsAbstract) return $"{type.Key} = …";
        var one = (StoredObject)new Filler().Make(type.Value, fill: true)!;
        // A member gets "-" when scripts do not know its usual spelling. The row lists inherited
        // members as well and never uses ":", "=" before a key, "+" or "!", so those have to be
        // put in by hand.
        return $"{type.Key} = {string.Join(' ', NamesIn(one).Select(name => one.ScriptTryGet(name.Scriptify()!, out _) ? name : $"-{name}"))}";
    }

    private static T Copy<T>(T definition) where T : StoredObject =>
        CVDeserializer.Base64DecodeAndDeserialize<T>(Store(definition), SerializableTypes.Instance)!;

    private static string Store(StoredObject definition) => CVSerializer.SerializeAndBase64Encode(definition, SerializableTypes.Instance);

    private static List<string> NamesIn(StoredObject definition)
    {
        // Handing the definition a serializer that only notes names gives its members in the order
        // in which Serialize writes them.
        var names = new NameList();
        definition.Serialize(names);
        return names;
    }

    /// <summary>
    /// Gives a getter and not the value, so that a public member holding null is still compared
    /// while a missing one is skipped.
    /// </summary>
    private static Func<object?>? PublicMember(object owner, string name) =>
        owner.GetType().GetField(name) is { } field ? () => field.GetValue(owner)
        : owner.GetType().GetProperty(name) is { } property ? () => property.GetValue(owner)
        : null;

    /// <summary>
    /// A row lists a class, its members in the order in which they are written, and the class whose members follow. Scripts read a member
    /// by its name in their spelling, by the key after "=", or not at all after "-". "+" is a further key. "!" hides what scripts read of
    /// the other class, but for "is_base".
    /// </summary>
    private static Dictionary<string, ClassRow> ReadClasses()
    {
        // The table is an embedded resource under exactly this name. Its lines are gathered before
        // any is parsed, so a row may build on one further down; a class listed twice makes Add
        // throw.
        using var reader = new StreamReader(typeof(StoredDefinitionTests).Assembly.GetManifestResourceStream("stored-definitions.txt")!);
        var rows = new Dictionary<string, string[]>();
        while (reader.ReadLine() is { } line)
        {
            string[] words = line.Split(' ');
            rows.Add(words[0], words[1..]);
        }
        return rows.Keys.ToDictionary(name => name, Parse);

        // Each call builds new lists, so a row can change what it takes from its base without
        // touching the base's own row.
        ClassRow Parse(string name)
        {
            string[] words = rows[name];
            var row = new ClassRow([], [], []);
            if (words is [":", var baseName, ..])
            {
                row = Parse(baseName);
                words = words[2..];
            }
            // Own members go in front of those of the base: if Base has Name, the row "X : Base =
            // A C" gives A, C, Name.
            int place = 0;
            foreach (string word in words.Skip(1))
            {
                if (word == "!")
                {
                    // Skipping the row's own members so far hides only those of the base. The
                    // further keys are emptied altogether, so a "+" that is to last must follow
                    // the "!".
                    foreach (string member in row.Members.Skip(place).Where(member => member != "IsBase")) row.Keys.Remove(member);
                    row.OtherKeys.Clear();
                }
                else if (word[0] == '+') row.OtherKeys.Add(word[1..]);
                else
                {
                    string[] parts = word.TrimStart('-').Split('=');
                    row.Members.Insert(place++, parts[0]);
                    // "Foo=bar" gets the key bar, "Foo" the one that Scriptify makes, and "-Foo"
                    // none.
                    if (word[0] != '-') row.Keys[parts[0]] = parts.Length > 1 ? parts[1] : parts[0].Scriptify()!;
                }
            }
            return row;
        }
    }

    /// <summary>
    /// Members is in writing order. Keys leads from a member to its script key and lacks the
    /// members that scripts cannot read; OtherKeys are not tied to a member.
    /// </summary>
    private sealed record ClassRow(List<string> Members, Dictionary<string, string> Keys, List<string> OtherKeys);

    private sealed class NameList : List<string>, ICVMemberSerializer
    {
        public void SerializeMember(string member, object? instance) => Add(member);
    }

    /// <summary>Makes objects in which no member has its default, and no two members the same value.</summary>
    private sealed class Filler
    {
        /// <summary>
        /// Types for which another class is made. An interface or abstract type without an entry
        /// ends in Activator.CreateInstance, which throws.
        /// </summary>
        private static readonly Dictionary<Type, Type> _standIns = new()
        {
            [typeof(Expression)] = typeof(LiteralExpression), [typeof(IEvaluatable)] = typeof(LiteralExpression),
            [typeof(IExecutable)] = typeof(ProtoEffect), [typeof(Effect)] = typeof(ModifyEffect),
            [typeof(ProtoBase)] = typeof(ProtoNamed), [typeof(IScriptInspectable)] = typeof(ProtoNamed),
            [typeof(IProtoIdentifiable)] = typeof(ProtoIdentifiable), [typeof(IProtoValue)] = typeof(ProtoVarValue),
            [typeof(CV.Ivra.Editor.ProtoVisualElement)] = typeof(CV.Ivra.Editor.ProtoLabel),
        };

        /// <summary>
        /// Goes up with each call of Make, nested ones included. The first number is 1, so none is
        /// the zero that could go unwritten.
        /// </summary>
        private int _count;

        /// <summary>
        /// The property is not public and is found by its name as a string, so renaming it breaks
        /// this only at run time.
        /// </summary>
        public static StoredMembers MembersOf(StoredObject owner) =>
            (StoredMembers)typeof(StoredObject).GetProperty("Members", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(owner)!;

        /// <summary>
        /// With fill, the stored members of the new object are set too. They are themselves made
        /// without fill, so nested definitions stay nearly empty and the recursion ends even where
        /// a class can hold its own kind.
        /// </summary>
        public object? Make(Type type, bool fill = false)
        {
            int number = ++_count;
            type = Nullable.GetUnderlyingType(type) ?? type;
            // Takes the value 1 and not 0 so that it gets written; an enum without a 1 makes First
            // throw.
            if (type.IsEnum) return Enum.GetValues(type).Cast<object>().First(value => Convert.ToInt32(value) == 1);
            if (type.IsArray) return MakeArray(type.GetElementType()!);
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            {
                var list = (System.Collections.IList)Activator.CreateInstance(type)!;
                list.Add(Make(type.GenericTypeArguments[0]));
                return list;
            }
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            {
                var map = (System.Collections.IDictionary)Activator.CreateInstance(type)!;
                map.Add(Make(type.GenericTypeArguments[0])!, Make(type.GenericTypeArguments[1]));
                return map;
            }
            var fixedPoint = (FixedPointNumber)number;
            object? value = type switch
            {
                _ when type == typeof(object) || type == typeof(bool) => true,
                _ when type == typeof(int) => number,
                _ when type == typeof(TimeSpan) => TimeSpan.FromSeconds(number),
                _ when type == typeof(DateTime) => DateTime.UnixEpoch.AddSeconds(number),
                _ when type == typeof(InvokableKey) => InvokableKey.GenerateTimeBasedKey(),
                _ when type == typeof(float) => (float)number,
                _ when type == typeof(string) => $"text {number}",
                _ when type == typeof(FixedPointNumber) => fixedPoint,
                _ when type == typeof(FVector3) => new FVector3(fixedPoint, fixedPoint, fixedPoint),
                _ when type == typeof(FRectangle) => new FRectangle { x = fixedPoint },
                _ when type == typeof(CVColor) => new CVColor(number, 0d, 0, 0),
                _ when _standIns.TryGetValue(type, out Type? standIn) => Make(standIn),
                _ => Activator.CreateInstance(type),
            };
            if (value is LiteralExpression) return new LiteralExpression((long)number);
            if (fill)
            {
                // A bool is flipped from what the constructor gave, so it differs from the default
                // whichever that is. For the rest, the second type argument of the member's own
                // type is the type of value to make.
                foreach (StoredMember member in MembersOf((StoredObject)value!))
                    member.Set(value!, member.Get(value!) is bool isSet ? !isSet : Make(member.GetType().GenericTypeArguments[1]));
                // The binding's switch is on to begin with, and stored all the same.
                if (value is ProtoUIBinding binding) binding.ToggleActive = true;
            }
            else if (value is ProtoNamed named) named.Name = $"name {number}";
            return value;
        }

        private Array MakeArray(Type element)
        {
            Array array = Array.CreateInstance(element, 1);
            array.SetValue(Make(element), 0);
            return array;
        }
    }
}
