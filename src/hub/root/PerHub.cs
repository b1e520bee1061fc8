using System;
using CV.Praxel;

namespace CV.Hub.Core.Util;

/// <summary>
/// Static state that belongs to one hub. The next one begins without it, and without what was made between the two: a text of the last hub may
/// come late and ask for something, when there is neither a player nor anybody to tell of one.
/// </summary>
/// <param name="make">Makes it at its first use.</param>
/// <param name="end">Takes back what it has begun elsewhere.</param>
internal sealed class PerHub<T> where T : class
{
    private readonly Func<T> _make;
    private readonly Action<T>? _end;

    public PerHub(Func<T> make, Action<T>? end = null)
    {
        (_make, _end) = (make, end);
        GameManager.UXChanged += End;
    }

    public T Current => Known ??= _make();

    /// <summary>Null until it was made or set.</summary>
    public T? Known
    {
        get;
        set
        {
            field = value;
            if (value is null || Stage.Engine.Running is not { } engine) return;
            engine.Disposing -= End;
            engine.Disposing += End;
        }
    }

    /// <summary>The next use makes a new one.</summary>
    public void End()
    {
        if (Known is not { } old) return;
        Known = null;
        _end?.Invoke(old);
    }
}
