using System;

namespace CV.Praxel;

/// <summary>
/// What all objects of a class share as long as an engine runs. It ends with the engine, so that nothing of it reaches into the next one.
/// </summary>
internal sealed class PerEngine<T>(Func<T> make_) where T : class
{
    private T? _current;

    public T Current
    {
        get
        {
            if (_current is not null) return _current;
            if (Stage.Engine.Running is { } engine) engine.Disposing += () => _current = null;
            return _current = make_();
        }
    }
}
