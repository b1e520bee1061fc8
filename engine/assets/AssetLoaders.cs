using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;

namespace Stage.Assets;

/// <summary>How files become assets, by the type of the asset. Data files need no entry: scenes, templates and data assets.</summary>
public sealed class AssetLoaders
{
    private readonly List<Loader> _loaders = [];
    private readonly List<(Loader Loader, Func<Stream, IEnumerable<string>> FindNames)> _parts = [];

    /// <summary>
    /// Files with these extensions (".png") can be loaded as this type. The function starts in a worker thread; what only the main
    /// thread may do comes after <see cref="AssetLoad.ToMain"/>. One file may be loaded as several types: the first is the one that
    /// it has by itself. Assets aren't destroyed: one that holds memory outside of .NET frees it when it is finalized.
    /// </summary>
    public void Add<T>(Func<AssetLoad, Task<T>> load, params string[] extensions) where T : class =>
        _loaders.Add(new Loader(typeof(T), async context => await load(context), extensions));

    /// <summary>
    /// Files with this extension hold further assets, beside what they are themselves. The addresses of these are that of the file, "/" and
    /// the name; the loader finds it in <see cref="AssetLoad.Part"/>.
    /// </summary>
    /// <param name="findNames">Called for each such file when the content is listed. One that is broken has none.</param>
    public void AddParts<T>(Func<AssetLoad, Task<T>> load, string extension, Func<Stream, IEnumerable<string>> findNames) where T : class =>
        _parts.Add((new Loader(typeof(T), async context => await load(context), [extension]), findNames));

    /// <summary>The parts of a file with their types.</summary>
    internal IEnumerable<(string Name, string Kind)> FindParts(string path)
    {
        foreach ((Loader loader, Func<Stream, IEnumerable<string>> findNames) in _parts)
        {
            if (!loader.Reads(path)) continue;
            using FileStream file = File.OpenRead(path);
            foreach (string name in findNames(file)) yield return (name, loader.Type.Name);
        }
    }

    internal Loader? FindPart(string file, Type wanted) =>
        _parts.Find(part => wanted.IsAssignableFrom(part.Loader.Type) && part.Loader.Reads(file)).Loader;

    /// <summary>The first that makes the wanted type, or one derived from it, of such a file.</summary>
    internal Loader? Find(string file, Type wanted) => _loaders.Find(loader =>
        wanted.IsAssignableFrom(loader.Type) && loader.Reads(file));

    internal sealed record Loader(Type Type, Func<AssetLoad, Task<object>> Load, string[] Extensions)
    {
        /// <remarks>Cameras write "PHOTO.JPG".</remarks>
        public bool Reads(string file) => Array.Exists(Extensions, extension => file.EndsWith(extension, StringComparison.OrdinalIgnoreCase));
    }
}
