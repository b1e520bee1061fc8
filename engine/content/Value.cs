using System;

namespace Stage.Content;

/// <summary>A value from a file: there at once, or made when everything is there that it refers to.</summary>
internal readonly struct Value
{
    private readonly object? _ready;
    private readonly Func<Links, object?>? _make;

    private Value(object? ready, Func<Links, object?>? make) => (_ready, _make) = (ready, make);

    public bool IsReady => _make is null;

    public static Value Ready(object? value) => new(value, null);

    public static Value Later(Func<Links, object?> make) => new(null, make);

    /// <summary>A value made of others: at once where these are there.</summary>
    public static Value Made(bool isReady, Func<Links, object?> make) => isReady ? Ready(make(Links.None)) : Later(make);

    public object? Get(Links links) => _make is null ? _ready : _make(links);
}
