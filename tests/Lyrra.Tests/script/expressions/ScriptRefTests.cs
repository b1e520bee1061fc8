/*
 * Checks typed references that tie a C# variable to a name in a script Context. ScriptRef.Create
 * fills the out parameter, and Value then looks the name up and converts what it finds. The tests
 * change the scope after the first read to see which references follow, and write through a
 * reference to see where the value ends up.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class ScriptRefTests
{
    private readonly Context _scope = Context.Create().Set("count", 3).Set("names", new List<string> { "a" });

    [Fact]
    public void References_read_the_name_again_unless_they_cache()
    {
        ScriptRef.Create(out ReadOnlyScriptRef<long> count, _scope, "count");
        ScriptRef.Create(out ReadOnlyScriptRef<string> text, _scope, "count", value => $"<{value}>");
        ScriptRef.Create(out ReadOnlyScriptRef<int> cached, _scope, "count", refOptions: ScriptRef.Options.Cache);
        ScriptRef.Create(out ReadOnlyScriptRef<List<string>> names, _scope, "names");
        ScriptRef.Create(out ReadOnlyScriptRef<int> missing, _scope, "missing");
        // The stored int is converted to the type of each reference, and an unknown name gives the
        // default of the type, here 0. These first reads also fix what the caching reference
        // returns later.
        Assert.Equal((3, "<3>", 3, 1, 0), (count.Value, text.Value, cached.Value, names.Value!.Count, missing.Value));

        _scope.Set("count", 4).Set("names", new List<string>());
        // Only count and text follow the change to 4. The reference to the list still gives the
        // first list with its one element, although it was created without the Cache option.
        Assert.Equal((4, "<4>", 3, 1), (count.Value, text.Value, cached.Value, names.Value!.Count));
    }

    [Fact]
    public void References_write_and_watch_what_allows_it()
    {
        int armor = 1;
        // Reads and writes go through to the local variable, so the test can see a write from
        // outside the scope.
        _scope.Set("armor", new GetterSetter<int>(() => armor, value => armor = value, null, true));
        ScriptRef.Create(out ScriptRef<int> reference, _scope, "armor", ScriptRef.Options.Cache);
        Assert.Equal(1, reference);
        reference.Value = 5;
        // The write has to reach armor and also show in the next read, despite the Cache option.
        Assert.Equal((5, 5), (armor, reference.Value));
        Assert.NotNull(reference.AsBindable);

        ScriptRef.Create(out ScriptRef<int> count, _scope, "count");
        // A plain value in the scope has no setter behind it. The reference can still be created,
        // and the error comes only on assignment.
        Assert.Equal("Referenced variable is not settable.", Record.Exception(() => count.Value = 1)?.Message);
    }
}
