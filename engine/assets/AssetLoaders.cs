using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;

namespace Stage.Assets;

/// <summary>How files become assets, by the type of the asset. Data files need no entry: scenes, templates and data assets.</summary>
public sealed class AssetLoaders
{
    private readonly List<Loader> _loaders = [];

    /// <summary>
    /// Files with these extensions (".png") can be loaded as this type. The function starts in a worker thread; what only the main
    /// thread may do comes after <see cref="AssetLoad.ToMain"/>. One file may be loaded as several types: the first is the one that
    /// it has by itself. Assets aren't destroyed: one that holds memory outside of .NET frees it when it is finalized.
    /// </summary>
    public void Add<T>(Func<AssetLoad, Task<T>> load, params string[] extensions) where T : class =>
        _loaders.Add(new Loader(typeof(T), async context => await load(context), extensions));

    /// <summary>The first that makes the wanted type, or one derived from it, of such a file.</summary>
    internal Loader? Find(string file, Type wanted) => _loaders.Find(loader =>
        wanted.IsAssignableFrom(loader.Type) && Array.IndexOf(loader.Extensions, Path.GetExtension(file)) >= 0);

    internal sealed record Loader(Type Type, Func<AssetLoad, Task<object>> Load, string[] Extensions);
}
