using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>A scope that shows the current definitions. It is built when it is asked for, anew after they have changed.</summary>
internal sealed class ProtoDataScope
{
    private readonly Func<GameProtoData?, Context> _build;
    private Context? _scope;

    public ProtoDataScope(Func<GameProtoData?, Context> build)
    {
        _build = build;
        GameProtoData.ProtoDataChanged += () => _scope = null;
    }

    public Context Value => _scope ??= _build(GameProtoData.LoadedData);
}
