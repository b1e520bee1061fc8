using System;
using System.Collections.Generic;
using CV.Core;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class PrefsTests : EngineTest
{
    private static IPrefs Prefs => CVPlayerPrefs.Instance;

    [Fact]
    public void Values_of_every_kind_come_back()
    {
        Check(1.5f, 0f);
        Check(7, 0);
        Check("text", null);
        Check(true, false);
        Check(DayOfWeek.Friday, DayOfWeek.Sunday);
        Check(FixedPointNumber.Create(2.5), FixedPointNumber.Zero);
        Check(new List<string> { "a", "b" }, null);
        Check<object>(7, null);
        Assert.Equal((1, "Friday"), (Preferences.GetInt("Boolean"), Preferences.GetText("DayOfWeek")));

        static void Check<T>(T value, T? other)
        {
            string key = typeof(T).Name;
            Assert.Equal(other, Prefs.Get(key, other));
            Prefs.Set(key, value);
            Assert.Equal(value, Prefs.Get(key, other));
        }
    }

    [Fact]
    public void What_can_t_be_read_is_logged_and_reads_as_the_default()
    {
        Preferences.SetText("day", "Someday");
        Preferences.SetText("list", "no base64!");
        Assert.Equal(DayOfWeek.Monday, Prefs.Get("day", DayOfWeek.Monday));
        Assert.Null(Prefs.Get<List<string>>("list", null));
        Assert.Collection(TakeLog(),
            line => Assert.StartsWith("CVPlayerPrefs.Get(day) ERROR:\n", line),
            line => Assert.StartsWith("CVPlayerPrefs.Get(list) ERROR:\n", line));
    }

    [Fact]
    public void A_bound_value_writes_its_changes_and_forgets_them()
    {
        List<float> heard = [];
        PrefValue<float> volume = Prefs.Value("MusicVolume", 1f, heard.Add);
        volume.Set(1);
        Assert.False(Prefs.Has("MusicVolume"));
        ((ISettable)volume).Set(0.5f);
        Assert.Equal(0.5f, Prefs.Get("MusicVolume", 0f));
        volume.Remove(null, null, null);
        Assert.Equal((0.5f, false), (volume, Prefs.Has("MusicVolume")));
        volume.Reset();
        volume.Reset();
        Assert.Equal([0.5f, 1], heard);
    }
}
