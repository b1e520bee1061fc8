using System;

namespace Stage.Tweens;

/// <summary>Stands for an object where there are only two functions. After an error in one of them, neither is called again.</summary>
internal sealed class Accessor<T>(Func<T> get, Action<T> set) where T : unmanaged
{
    private static Property<Accessor<T>, T>? _value;

    private bool _hasFailed;

    public static Property<Accessor<T>, T> Value => _value ??= new(pair => pair.Read(), (pair, value) => pair.Write(value));

    private T Read()
    {
        try
        {
            return get();
        }
        catch (Exception error)
        {
            Fail(error);
            return default;
        }
    }

    private void Write(T value)
    {
        if (_hasFailed) return;
        try
        {
            set(value);
        }
        catch (Exception error)
        {
            Fail(error);
        }
    }

    private void Fail(Exception error)
    {
        _hasFailed = true;
        Log.Exception(error);
    }
}
