using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class WeakDictionaryTests
{
    private readonly string _key = Text("key");
    private readonly List<object> _alive = [];

    private static string Text(string text) => new(text.AsSpan());

    [Fact]
    public void Entries_whose_key_is_gone_disappear()
    {
        var dictionary = new WeakKeyedDictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        Fill();
        Assert.Equal(2, dictionary["KEY"]);

        GC.Collect();
        Assert.Equal([new(_key, 2)], dictionary);
        Assert.Equal(1, dictionary.Count);
        Assert.False(dictionary.ContainsKey("lost"));
        Assert.Throws<ArgumentException>(() => dictionary.Add("Key", 3));
        Assert.True(dictionary.Remove("Key"));
        Assert.Empty(dictionary);

        [MethodImpl(MethodImplOptions.NoInlining)]
        void Fill()
        {
            dictionary.Add(Text("lost"), 1);
            dictionary.Add(Text("Key"), 1);
            dictionary[_key] = 2;
        }
    }

    [Fact]
    public void Values_can_be_held_weakly_too()
    {
        var dictionary = new WeakDictionary<string, object>();
        Fill();
        GC.Collect();

        Assert.Equal(3, dictionary.Count);
        Assert.True(dictionary.ContainsKey("lost"));
        Assert.False(dictionary.TryGetValue("lost", out _));
        Assert.True(dictionary.TryGetValue("empty", out object? value));
        Assert.Null(value);
        dictionary.RemoveCollectedEntries();
        Assert.Equal([new("key", _alive[0]), new("empty", null)], dictionary);

        [MethodImpl(MethodImplOptions.NoInlining)]
        void Fill()
        {
            _alive.Add(new object());
            dictionary.Add("key", _alive[0]);
            dictionary.Add("lost", new object());
            dictionary.Add("empty", null);
        }
    }
}
