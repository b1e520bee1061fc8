using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class CallbackTokenTests
{
    private readonly CallbackToken _token = new();
    private readonly CallbackToken _cancel = new();
    private readonly List<string> _ran = [];

    [Fact]
    public void Each_action_runs_once_and_late_ones_wait_for_the_next_firing()
    {
        _token.OnInvoke(() => _ran.Add("a"));
        _token.OnInvoke(() => _token.OnInvoke(() => _ran.Add("late")));
        _token.OnInvoke(() => _ran.Add("b"));

        _token.Invoke();
        Assert.Equal(["a", "b"], _ran);
        _token.Invoke();
        _token.Invoke();
        Assert.Equal(["a", "b", "late"], _ran);

        _token.OnInvoke(() => _token.OnInvoke(() => _ran.Add("never")));
        _token.Dispose();
        _token.Invoke();
        Assert.Equal(["a", "b", "late"], _ran);
    }

    [Fact]
    public void A_cancel_token_withdraws_one_registration()
    {
        void Twice() => _ran.Add("a");
        Action action = Twice;
        _token.OnInvoke(action);
        _token.OnInvoke(action, _cancel);
        _token.OnInvoke(new Operation(_ran), _cancel);

        _cancel.Invoke();
        _token.Invoke();
        Assert.Equal(["a"], _ran);

        Assert.Equal("cancel_ == this", Assert.Throws<ArgumentException>(() => _token.OnInvoke(action, _token)).Message);
    }

    [Fact]
    public void An_action_that_fails_ends_the_firing_and_leaves_the_token_empty()
    {
        _token.OnInvoke(() => throw new FormatException());
        _token.OnInvoke(() => _ran.Add("lost"));

        Assert.Throws<FormatException>(_token.Invoke);
        _token.Invoke();
        Assert.Empty(_ran);
    }

    [Fact]
    public void A_registry_fires_the_tokens_of_one_id_or_of_all()
    {
        var registry = new CallbackToken.Registry();
        void Register(string id, CallbackToken? removal = null)
        {
            var token = new CallbackToken();
            token.OnInvoke(() => _ran.Add(id));
            registry.Register(id, token, removal ?? token);
        }
        Register("a");
        Register("a");
        Register("b", _cancel);
        Register("c");

        _cancel.Invoke();
        registry.Invoke("a");
        registry.Invoke("a");
        registry.Invoke("unknown");
        Assert.Equal(["a", "a"], _ran);

        registry.Invoke(null);
        registry.Invoke(null);
        Assert.Equal(["a", "a", "c"], _ran);
    }

    [Fact]
    public void A_node_of_a_plain_list_leaves_it_with_its_token()
    {
        var list = new LinkedList<int>([1, 2, 3]);
        LinkedListNode<int> first = list.First!;
        list.AddAfter(first, 10, null, _token, _cancel);
        LinkedListNode<int> moved = list.AddFirst(11, _token);
        list.SortedInsert(12, (a, b) => a.CompareTo(b), _token);
        Assert.Equal([11, 1, 10, 2, 3, 12], list);

        list.Remove(moved);
        var other = new LinkedList<int>();
        other.AddLast(moved);
        _token.Invoke();
        _cancel.Invoke();
        Assert.Equal([1, 2, 3], list);
        Assert.Equal([11], other);

        list.ForEach(value => list.Remove(value));
        Assert.Empty(list);
    }

    private class Operation(List<string> ran) : ICallbackOperation
    {
        public void Execute() => ran.Add("operation");

        public bool IsValid() => true;
    }
}
