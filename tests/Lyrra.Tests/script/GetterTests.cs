/*
 * Checks getters and setters: when a write is announced, when a cached value is read again, how
 * values are shown and how nested getters are unwrapped. Watched builds a setter over _value that
 * counts its writes in _calls, and OnChange keeps the announced old value in _changed. The tests
 * compare these fields after each write.
 */
using System;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class GetterTests
{
    private int _value = 1;
    private int _calls;
    /// <summary>
    /// Null means that nothing was announced, while an array holding null means that an
    /// announcement came without an old value.
    /// </summary>
    private object?[]? _changed;

    [Fact]
    public void A_strict_value_drops_writes_that_change_nothing_and_tells_the_old_value()
    {
        GetterSetter<int> value = Watched(strict: true);
        value.Set(1);
        Assert.Equal((0, null), (_calls, _changed));
        ((ISettable)value).Set("7");
        Assert.Equal((1, 7), (_calls, value.Get()));
        Assert.Equal([1], _changed!);
        // The conversion fails before the setter runs, so the value and the count stay as they
        // were.
        Assert.Throws<InvalidOperationException>(() => ((ISettable)value).Set("many"));
        Assert.Equal((1, 7), (_calls, (int)value));
    }

    [Fact]
    public void Any_other_value_announces_every_write()
    {
        GetterSetter<int> value = Watched(strict: false);
        value.Set(1);
        Assert.Equal(1, _calls);
        // A value that isn't strict announces even an equal write, and passes null instead of the
        // old value.
        Assert.Equal([null], _changed!);
    }

    [Fact]
    public void A_bindable_getter_reads_again_after_a_change()
    {
        GetterSetter<int> source = Watched(strict: true);
        int reads = 0;
        var getter = new BindableGetter<int>(() => ++reads);
        getter.AddDependency(source);
        getter.AddDependency(null);
        // The second Get is answered from the cache, so the reader has run once.
        Assert.Equal((1, 1), (getter.Get(), getter.Get()));
        source.Set(2);
        Assert.Equal((2, 2), (getter.Get(), getter.Get()));
        getter.RemoveDependency(source);
        source.Set(3);
        // Once the dependency is removed, the write of 3 no longer clears the cache.
        Assert.Equal(2, getter.Get());
    }

    [Fact]
    public void Getters_show_what_they_give()
    {
        Assert.Equal("5", new Getter<int>(() => 5).ToString());
        Assert.StartsWith("CV.Core.Getter", new Getter<string?>(() => null).ToString());
        Assert.Null(((IGettable)new Getter<int?>(() => null)).Get());
        Rows.Fail(
            ("ArgumentNullException get_", () => _ = new Getter<int>(null!)),
            ("ArgumentNullException set_", () => _ = new GetterSetter<int>(() => 1, null!, null, true)));
    }

    [Fact]
    public void Unwrapping_follows_gettables_but_not_for_ever()
    {
        Getter<object>? circle = null;
        circle = new Getter<object>(() => circle!);
        Assert.Equal(5, new Getter<object>(() => new Getter<int>(() => 5)).UnwrapGettable());
        // The getter returns itself, so unwrapping must give up with an exception instead of
        // looping.
        Assert.Throws<InvalidOperationException>(() => circle.UnwrapGettable());
        Assert.Equal(5L, new Getter<string>(() => "5").Get<long>());
    }

    private GetterSetter<int> Watched(bool strict)
    {
        var value = new GetterSetter<int>(() => _value, set => (_value, _calls) = (set, _calls + 1), "UX", strict);
        value.OnChange.Add((Delegate)OnChange);
        return value;
    }

    private void OnChange(object? old) => _changed = [old];
}
