using System;
using System.Collections.Concurrent;
using System.Linq;

namespace Stage.Bridge;

/// <summary>The classes of the device by their Java names. They are written in C#, with public members that have the Java names.</summary>
public static class JavaClasses
{
    /// <summary>The entry class. Its static field <c>currentActivity</c> leads to everything else.</summary>
    public const string Entry = "stage.Program";

    private static readonly (string Name, Type Type)[] _device =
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

    private static readonly ConcurrentDictionary<string, Type> _types = new();
    private static Engine? _engine;

    static JavaClasses() => Reset();

    /// <summary>Adds a class, or puts it in place of another, until the engine ends.</summary>
    public static void Register(string name, Type type)
    {
        if (_engine is null)
        {
            _engine = Engine.Current;
            _engine.Disposing += Reset;
        }

        _types[name] = type;
    }

    internal static Type Find(string name) =>
        _types.TryGetValue(name, out Type? type) ? type : throw new JavaException($"There is no Java class {name}.");

    internal static string NameOf(Type type) => _types.FirstOrDefault(pair => pair.Value == type).Key ?? type.Name;

    private static void Reset()
    {
        _engine = null;
        _types.Clear();
        foreach ((string name, Type type) in _device) _types[name] = type;
    }
}

/// <summary>A class with its static members.</summary>
public sealed class JavaClass(string name) : JavaMembers(JavaClasses.Find(name), null);

/// <summary>Something was asked for by a Java name that nothing answers to.</summary>
public sealed class JavaException(string message) : Exception(message);
