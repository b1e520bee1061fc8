using System;
using System.Collections;
using System.Linq;
using System.Runtime.ExceptionServices;
using CV.Core;
using Stage;
using Xunit;

namespace Lyrra.Tests.Script;

/// <summary>A member of an engine object, as scripts use it. Parts of a value are keys behind a dot.</summary>
/// <param name="Written">The value that a script writes; null for members that can't be written.</param>
/// <param name="Expected">The value that the engine has then, and that the script reads. Sequences are written with spaces.</param>
/// <param name="Dead">The value that the script reads once the object is gone.</param>
internal sealed record EngineMember(string Key, object? Written, Func<object?> Engine, object? Expected, object? Dead)
{
    /// <summary>
    /// Writes and reads all members, lets the object die, and does it again. No error may be thrown on the way, not even one that is caught:
    /// scripts write members in each frame.
    /// </summary>
    public static void Check(EngineObject it, params EngineMember[] members)
    {
        // Other threads may still be closing what earlier tests opened.
        int thrown = 0, thread = Environment.CurrentManagedThreadId;
        EventHandler<FirstChanceExceptionEventArgs> count = (_, _) =>
        {
            if (Environment.CurrentManagedThreadId == thread) thrown++;
        };
        AppDomain.CurrentDomain.FirstChanceException += count;
        IScriptInspectable view = it.AsScriptInspectable()!;
        object?[] values = Array.ConvertAll(members, member => Find(view, member.Key));
        for (int i = 0; i < members.Length; i++)
        {
            EngineMember member = members[i];
            if (member.Written is not null) ((ISettable)values[i]!).Set(member.Written);
            (object? engine, object? script) = (Plain(member.Engine()), Plain(values[i].UnwrapGettable()));
            Assert.Equal((member.Key, member.Expected, member.Expected), (member.Key, engine, script));
        }

        it.DestroyNow();
        for (int i = 0; i < members.Length; i++)
        {
            if (members[i].Written is { } written) ((ISettable)values[i]!).Set(written);
            Assert.Equal((members[i].Key, members[i].Dead), (members[i].Key, values[i].UnwrapGettable()));
        }

        AppDomain.CurrentDomain.FirstChanceException -= count;
        Assert.Equal(0, thrown);
    }

    private static object? Find(IScriptInspectable view, string path)
    {
        object? value = view;
        foreach (string key in path.Split('.')) Assert.True(value.ScriptTryGet(key, out value), path);
        return value;
    }

    private static object? Plain(object? value) =>
        value is IEnumerable items and not string ? string.Join(' ', items.Cast<object?>()) : value;
}
