using System;

namespace Stage;

/// <summary>
/// Static state that belongs to one run of the engine. The next engine begins without it, and without what was kept before any engine ran.
/// </summary>
/// <param name="make">Makes it at its first use. Needed for <see cref="Current"/> alone.</param>
public sealed class PerEngine<T>(Func<T>? make = null) where T : class
{
    private Kept? _kept;

    /// <summary>Made when it isn't known yet.</summary>
    public T Current => Known ??= make is null ? throw new InvalidOperationException($"Nobody has set the {typeof(T).Name}.") : make();

    /// <summary>Null until it was made or set. Null can be set, too: then the next use makes a new one.</summary>
    public T? Known
    {
        get => _kept is { } kept && kept.Engine == Engine.Running ? kept.Value : null;
        set
        {
            Engine? engine = Engine.Running;
            _kept = value is null ? null : new Kept(engine, value);
            if (value is null || engine is null) return;
            engine.Disposing -= Forget;
            engine.Disposing += Forget;
        }
    }

    private void Forget() => _kept = null;

    /// <summary>One object, so that other threads never see one half of it.</summary>
    private sealed record Kept(Engine? Engine, T Value);
}
