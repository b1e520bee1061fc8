using System;
using System.Runtime.CompilerServices;
using Stage.Assets;
using Xunit;

namespace Stage.Tests.Assets;

public class MemoryTests : ContentTest
{
    [Fact]
    public void Unused_assets_go_and_the_rest_lives_on()
    {
        Write("used.json", """{ "data": "Letter" }""");
        Write("held.json", """{ "data": "Letter" }""");
        Write("unused.json", """{ "data": "Letter" }""");
        AssetHandle<Letter> held = Engine.Assets.Load<Letter>("held");
        WeakReference used = LoadAndRelease("used", keep: true), unused = LoadAndRelease("unused", keep: false);
        // The stack may still refer to an unused asset, until other calls have passed over it.
        int gone = 0;
        for (int tries = 0; tries < 20 && gone == 0; tries++)
        {
            Operation<int> unload = Engine.Assets.UnloadUnused();
            while (!unload.IsDone) Engine.Run(frames: 1);
            gone = unload.Result;
        }

        Assert.Equal((1, true, false), (gone, used.IsAlive, unused.IsAlive));
        Assert.Same(used.Target, Engine.Assets.Load<Letter>("used").Result);
        Assert.Same(held.Result, Engine.Assets.Load<Letter>("held").Result);
    }

    [Fact]
    public void What_is_loaded_ahead_stays_for_the_first_who_asks()
    {
        Write("letter.json", """{ "data": "Letter" }""");
        Engine.Assets.LoadAhead("letter");
        Engine.Run(frames: 2);
        GC.Collect();
        Assert.True(Engine.Assets.Load<Letter>("letter").IsDone);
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
