using System;
using System.Collections.Concurrent;
using System.Linq;

namespace Stage.Bridge;

/// <summary>The classes of the device by their Java names. They are written in C#, with public members that have the Java names.</summary>
public static class JavaClasses
{
    /// <summary>The entry class. Its static field <c>currentActivity</c> leads to everything else.</summary>
    public const string Entry = "stage.Program";

    private static readonly (string Name, Type Type)[] s_device =
    [
        (Entry, typeof(EntryClass)),
        ("android.app.Activity", typeof(Activity)),
        ("android.content.Intent", typeof(Intent)),
        ("android.content.IntentFilter", typeof(IntentFilter)),
        ("android.os.SystemClock", typeof(SystemClock)),
        ("android.os.VibrationEffect", typeof(VibrationEffect)),
        ("android.os.Vibrator", typeof(Vibrator)),
        ("java.lang.Runtime", typeof(Runtime)),
    ];

    private static readonly ConcurrentDictionary<string, Type> s_types = new();
    private static Engine? s_engine;

    static JavaClasses() => Reset();

    /// <summary>Adds a class, or puts it in place of another, until the engine ends.</summary>
    public static void Register(string name, Type type)
    {
        if (s_engine is null)
        {
            s_engine = Engine.Current;
            s_engine.Disposing += Reset;
        }

        s_types[name] = type;
    }

    internal static Type Find(string name) =>
        s_types.TryGetValue(name, out Type? type) ? type : throw new JavaException($"There is no Java class {name}.");

    internal static string NameOf(Type type) => s_types.FirstOrDefault(pair => pair.Value == type).Key ?? type.Name;

    private static void Reset()
    {
        s_engine = null;
        s_types.Clear();
        foreach ((string name, Type type) in s_device) s_types[name] = type;
    }
}

/// <summary>A class with its static members.</summary>
public sealed class JavaClass(string name) : JavaMembers(JavaClasses.Find(name), null);

/// <summary>Something was asked for by a Java name that nothing answers to.</summary>
public sealed class JavaException(string message) : Exception(message);
