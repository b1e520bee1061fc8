using System;
using System.IO;
using System.Linq;
using System.Threading;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class StoredObservableTests
{
    private static T Copy<T>(T value) =>
        CVDeserializer.Deserialize<T>(CVSerializer.Serialize(value, SerializableTypes.Instance), SerializableTypes.Instance)!;

    [Fact]
    public void A_token_that_was_saved_with_a_list_removes_the_same_entry()
    {
        var list = new CVLinkedList<string?>(["a", null, "c"]);
        var token = new SerializableCallbackToken();
        list.AddBefore(list.Last!, "b", token);
        list.AddLast("gone", token);
        list.PopLast();

        object[] copy = Copy<object[]>([list, token]);
        var copiedList = Assert.IsType<CVLinkedList<string?>>(copy[0]);
        Assert.Equal(["a", null, "b", "c"], copiedList);
        Assert.Equal("b", copiedList.Last!.Previous!.Value);

        ((SerializableCallbackToken)copy[1]).Invoke();
        Assert.Equal(["a", null, "c"], copiedList);
        Assert.Equal(3, copiedList.Count);
        Assert.Equal(4, list.Count);
        Assert.Empty(Copy(new CVLinkedList<string>()));
    }

    [Fact]
    public void A_long_list_needs_no_large_stack()
    {
        var list = new CVLinkedList<string>(Enumerable.Range(0, 100_000).Select(i => i.ToString()));
        CVLinkedList<string>? read = null, clone = null;
        var thread = new Thread(() =>
        {
            read = Copy(list);
            clone = CVCloner.Clone(list, SerializableTypes.Instance, []);
        }, 1 << 20);
        thread.Start();
        thread.Join();
        Assert.Equal(list, read!);
        Assert.Equal(list, clone!);
    }

    [Fact]
    public void Damaged_lists_are_refused()
    {
        var list = new CVLinkedList<string>(["a", "b"]);
        list.Last!.Deserialize(0, "next", list.First);
        Assert.Throws<InvalidDataException>(list.PostObjectDeserialize);
        Assert.Equal("unexpected member 'x'", Assert.Throws<InvalidOperationException>(() => list.Deserialize(0, "x", 1)).Message);
        Assert.Throws<InvalidCastException>(() => list.First!.Deserialize(0, "value", 1));
    }

    [Fact]
    public void An_operation_that_fails_leaves_all_of_them_registered()
    {
        var token = new SerializableCallbackToken();
        int ran = 0;
        token.OnInvoke(new Operation(() => ran++));
        token.OnInvoke(new Operation(() => ran = ran < 2 ? throw new FormatException() : ran));
        Assert.Throws<FormatException>(token.Invoke);
        token.Invoke();
        token.Invoke();
        Assert.Equal(2, ran);
    }

    [Fact]
    public void Operations_that_bring_each_other_back_come_to_an_end()
    {
        var token = new SerializableCallbackToken();
        int ran = 0;
        token.OnInvoke(new Operation(Return));
        token.Invoke();
        (int first, ran) = (ran, 0);
        token.Invoke();
        Assert.Equal((true, 0), (first > 1, ran));

        void Return() => token.OnInvoke(++ran < 1_000_000 ? new Operation(Return) : throw new InvalidOperationException("It never ends"));
    }

    [Fact]
    public void A_dispatcher_is_saved_without_its_handlers_and_not_during_a_delivery()
    {
        var dispatcher = new EventDispatcher { TrackEventHierarchy = true };
        Assert.True(Copy(dispatcher).TrackEventHierarchy);
        dispatcher.AddSubscriber(new Saver(dispatcher));
        Assert.Equal(
            "Attempting to serialize EventDispatcher during event publish.",
            Assert.Throws<InvalidOperationException>(() => dispatcher.Publish(new NamedEvent("a"))).Message);
    }

    private class Operation(Action action) : ICallbackOperation
    {
        public void Execute() => action();

        public bool IsValid() => true;
    }

    private class Saver(EventDispatcher dispatcher) : IEventHandler
    {
        public void OnEvent(IEventScope?[] scopes, Event happened) => Copy(dispatcher);
    }
}
