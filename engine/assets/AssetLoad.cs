using System;
using System.IO;
using System.Runtime.CompilerServices;
using System.Text;
using System.Threading.Tasks;

namespace Stage.Assets;

/// <summary>One asset on its way from its file, as its loader sees it.</summary>
public sealed class AssetLoad
{
    internal AssetLoad(string address, string fileName) => (Address, FileName) = (address, fileName);

    public string Address { get; }

    /// <summary>With its extension.</summary>
    public string FileName { get; }

    /// <summary>The file from its beginning. It can be sought in, and belongs to the caller.</summary>
    public Stream Open() => throw new FileNotFoundException($"There is no file for '{Address}'.");

    public byte[] ReadBytes()
    {
        using Stream stream = Open();
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    public string ReadText() => Encoding.UTF8.GetString(ReadBytes());

    /// <summary>Loads another asset that this one needs; fails with it. Goes on in the main thread.</summary>
    public Task<T> Need<T>(string address) where T : class =>
        Task.FromException<T>(new InvalidOperationException($"There is no asset '{address}'."));

    /// <summary>
    /// Awaited to go on in the main thread, where all later awaits stay. Loads have steps of their own there, which also run while
    /// somebody waits for an asset: don't wait for frames or posted work.
    /// </summary>
    public MainStep ToMain() => default;

    public readonly struct MainStep : ICriticalNotifyCompletion
    {
        public MainStep GetAwaiter() => this;

        public bool IsCompleted => MainThread.IsCurrent;

        public void GetResult()
        {
        }

        public void OnCompleted(Action continuation) => MainThread.Post(continuation);

        public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
    }
}
