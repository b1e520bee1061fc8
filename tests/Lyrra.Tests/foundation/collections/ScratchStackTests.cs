/*
 * Checks the order in which a scratch stack gives back its items, popping more than it holds, and
 * repeated disposal.
 */
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class ScratchStackTests
{
    [Fact]
    public void The_last_item_comes_first_and_the_storage_goes_back_once()
    {
        ScratchStack<string> stack = ScratchStack<string>.Create();
        foreach (string item in new[] { "a", "b", "c", "d", "e" }) ScratchStack.Push(ref stack, item);
        // Push returns a reference to the new slot, so this adds a second "e" and turns it into
        // "e!".
        ScratchStack.Push(ref stack, stack.Peek()) += "!";
        Rows.AreEqual(("e!", ScratchStack.Pop(ref stack)), (5, stack.Count));
        ScratchStack.PopSeveral(ref stack, 2);
        Rows.AreEqual(("a b c", stack.AsSpan().ToArray()));

        stack.Dispose();
        stack.Dispose();
        // Disposing leaves the count as it was.
        Assert.Equal(3, stack.Count);

        stack = new ScratchStack<string>(4);
        ScratchStack.Push(ref stack, "x");
        // Asking for five items with only one there empties the stack without an error; a single
        // Pop then fails.
        ScratchStack.PopSeveral(ref stack, 5);
        Rows.Fail(
            ("InvalidOperationException", () => ScratchStack.Pop(ref stack)),
            ("ArgumentOutOfRangeException", () => ScratchStack.PopSeveral(ref stack, -1)));
        stack.Dispose();
    }
}
