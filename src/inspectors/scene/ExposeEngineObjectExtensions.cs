using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>
/// Turns properties of engine objects into values that scripts read, write and watch, for as long as the object lives. An object that is
/// gone by the time of the call has none.
/// </summary>
public static class ExposeEngineObjectExtensions
{
    private const string Scope = "UX";

    /// <summary>A value that scripts can't write. Once the object is gone it reads as the default.</summary>
    public static Getter<T>? Expose<O, T>(this O? instance, Func<O, T> get, T fallback) where O : EngineObject =>
        instance is { IsAlive: true } ? new Living<T>(instance, () => instance.IsAlive ? get(instance) : fallback) : null;

    /// <summary>
    /// A strict value. Of vectors and colours scripts also reach the parts. The value tells of what is written through it, and of what the
    /// engine's event tells, where there is one.
    /// </summary>
    public static IValue<T>? Expose<O, T>(
        this O? instance, Func<O, T> get, Action<O, T> set, Func<O, SceneEvent<T>?>? happened = null) where O : EngineObject
    {
        if (instance is not { IsAlive: true }) return null;
        IValue<T> value = Create(() => get(instance), value => set(instance, value));
        if (happened?.Invoke(instance) is { } told) PassOn(told, (IBindable)value);
        return new CheckedValue<T>(instance, value);
    }

    public static TransformInspector? Expose<O>(this O? instance, Func<O, Transform> get) where O : EngineObject =>
        instance is { IsAlive: true } ? new TransformInspector(get(instance)) : null;

    internal static IValue<T> Create<T>(Func<T> get, Action<T> set) => (IValue<T>)(object)((get, set) switch
    {
        (Func<Vector2> read, Action<Vector2> write) => new Vector2GetterSetter(read, write, Scope),
        (Func<Vector3> read, Action<Vector3> write) => new Vector3GetterSetter(read, write, Scope),
        (Func<Colour> read, Action<Colour> write) => new ColorGetterSetter(read, write, Scope),
        (Func<Colour32> read, Action<Colour32> write) => new Color32GetterSetter(read, write, Scope),
        _ => (IScoped)new GetterSetter<T>(get, set, Scope, true),
    });

    /// <summary>On its own, so that the functions of each value hold no more than they need.</summary>
    private static void PassOn<T>(SceneEvent<T> told, IBindable value) => told.Add(_ => value.OnChange!.Invoke());

    private sealed class Living<T>(EngineObject owner, Func<T> get) : Getter<T>(get), IGrounded
    {
        public bool Holds => owner.IsAlive;
    }
}
