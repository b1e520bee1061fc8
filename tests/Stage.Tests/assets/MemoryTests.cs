using System;
using System.Runtime.CompilerServices;
using Stage.Assets;
using Xunit;

namespace Stage.Tests.Assets;

public class MemoryTests : ContentTest
{
    [Fact]
    public void What_nobody_uses_goes_and_the_rest_lives_on()
    {
        Write("used.json", """{ "data": "Letter" }""");
        Write("held.json", """{ "data": "Letter" }""");
        Write("unused.json", """{ "data": "Letter" }""");
        AssetHandle<Letter> held = Engine.Assets.Load<Letter>("held");
        WeakReference used = LoadAndRelease("used", keep: true), unused = LoadAndRelease("unused", keep: false);
        Operation<int> unload = Engine.Assets.UnloadUnused();
        while (!unload.IsDone) Engine.Run(frames: 1);
        Assert.Equal((1, true, false), (unload.Result, used.IsAlive, unused.IsAlive));
        Assert.Same(used.Target, Engine.Assets.Load<Letter>("used").Result);
        Assert.Same(held.Result, Engine.Assets.Load<Letter>("held").Result);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference LoadAndRelease(string key, bool keep)
    {
        AssetHandle<Letter> handle = Engine.Assets.Load<Letter>(key);
        Letter letter = handle.Wait()!;
        if (keep) Engine.Scenes.Create("reader").Add<Reader>().Letter = letter;
        handle.Release();
        GC.KeepAlive(handle);
        return new WeakReference(letter);
    }

    private sealed class Letter : DataAsset;

    private sealed class Reader : ScriptBehaviour
    {
        public Letter? Letter;
    }
}
