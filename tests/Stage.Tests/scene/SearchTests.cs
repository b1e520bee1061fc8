/*
 * Checks how components, objects and methods are found by class, name, tag or path, and how calls
 * made by name arrive. Tests build small trees with Make, which hangs a Numbered component on an
 * object, so a search result can be read back as a string of numbers through All. The nested
 * classes differ only in what lookup has to tell apart: a base class, a derived one, a class
 * closed to calls by name and one that requires others. Numbered writes down its calls in Notes,
 * whose order the message and listener tests compare.
 */
using System.Collections.Generic;
using System.Linq;
using Xunit;

namespace Stage.Tests.Scenes;

public class SearchTests : EngineTest
{
    private interface INumbered
    {
        int Number { get; }
    }

    [Fact]
    public void Components_are_found_by_class_base_class_interface_and_name()
    {
        // Top starts without a number because its two components are added by hand below. Derived
        // goes on before Numbered, so the order on the object is 1, then 5.
        SceneObject top = Make("top", null, 0), low = Make("low", top, 2), deep = Make("deep", low, 3), last = Make("last", top, 4);
        var derived = top.Add<Derived>();
        var exact = top.Add<Numbered>();
        (derived.Number, exact.Number) = (1, 5);
        // Deep stays switched on itself but counts as inactive through its parent, which is why
        // the searches below pass over 3 as well as 2.
        low.SetActive(false);

        Assert.Equal("1 5 4", All(found => top.GetAllBelow(found)));
        // The walk goes depth first: top's own 1 and 5, then low and what is below it, then last.
        Assert.Equal("1 5 2 3 4", All(found => top.GetAllBelow(found, includeInactive: true)));
        Assert.Equal("1 5", All(found => deep.GetAllAbove(found)));
        // Upwards the object itself comes first, then each parent, while the components of one
        // object keep their own order: 1 before 5, not reversed.
        Assert.Equal("3 2 1 5", All(found => deep.GetAllAbove(found, includeInactive: true)));
        Assert.Equal("1 5", All(top.GetAll));
        Assert.Equal((null, 3), (deep.GetBelow<INumbered>()?.Number, deep.GetBelow<INumbered>(true)?.Number));
        Assert.Equal((1, 3), (deep.GetAbove<INumbered>()!.Number, deep.GetAbove<INumbered>(true)!.Number));

        // An exact class name wins over a base class: "Numbered" gives the second component,
        // though the first one also derives from Numbered. Only when no class has the name itself,
        // as with "ScriptBehaviour", does the first component with such a base answer.
        Assert.Equal((exact, derived), (top.Get("Numbered"), top.Get("Derived")));
        Assert.Equal(derived, top.Get("ScriptBehaviour"));
        Assert.Equal(exact, top.Get(typeof(Numbered).FullName!));
        // Names are compared with their case, and a namespace that doesn't match isn't cut off to
        // find the class anyway.
        Assert.Equal((null, null), (top.Get("numbered"), top.Get("Other.Numbered")));
        Assert.Equal(last, top.Transform.Find("last")!.SceneObject);
        Assert.Null(top.Transform.Find("low/last"));
    }

    [Fact]
    public void Active_objects_are_found_in_all_scenes()
    {
        // The hidden object is made first, so a search that forgot to skip inactive ones would
        // return it instead of the second "wanted".
        SceneObject hidden = Make("wanted", null, 0), top = Make("top", null, 0), wanted = Make("wanted", top, 7);
        hidden.SetActive(false);
        (wanted.Tag, top.Tag) = ("T", "T");
        Assert.Equal((wanted, top, null), (Engine.Scenes.Find("wanted"), Engine.Scenes.FindTagged("T"), Engine.Scenes.Find("Wanted")));
        Assert.Equal(7, Engine.Scenes.Find<INumbered>()!.Number);
        var tagged = new List<SceneObject>();
        Engine.Scenes.FindAllTagged("T", tagged);
        // The order is that of the tree, parent before child, although the child got its tag
        // first.
        Assert.Equal([top, wanted], tagged);
    }

    [Fact]
    public void Required_components_come_first()
    {
        SceneObject owner = Make("owner", null, 0);
        owner.Add<Needy>();
        owner.Add<Needy>();
        // Derived already serves as the Numbered that Needy asks for, so no plain Numbered is
        // added. The second Needy finds all it needs and adds only itself.
        Assert.Equal(["Transform", "Derived", "Other", "Needy", "Needy"], owner.Components.Select(component => component.GetType().Name));
    }

    [Fact]
    public void Messages_reach_methods_by_name()
    {
        SceneObject top = Make("top", null, 1), low = Make("low", top, 2);
        var (above, below) = (top.Get<Numbered>()!, low.Get<Numbered>()!);
        // The type of the argument picks the overload: 5 goes to the int one, "text" to the string
        // one, and no argument to the one without parameters.
        low.Send("Note", 5);
        low.Send("Note", "text");
        low.Send("Note");
        Assert.Equal(["int 5", "text text", "nothing"], below.Notes);
        Assert.False(low.Send("Missing"));
        // NotByName stands on the base class Locked and still closes Closed, even for a public
        // method. CallAfter isn't held back by it: the first line of the log at the end comes from
        // there.
        low.Add<Closed>();
        Assert.False(low.Send("Open"));
        low.Get<Closed>()!.CallAfter("Open", 0);
        // Secret takes no parameter and is called all the same, with the argument dropped. Low
        // gets the message as well as its parent.
        Assert.True(low.SendUp("Secret", 1));
        Assert.Equal(("secret", "secret"), (above.Notes[^1], below.Notes[^1]));

        var posting = new System.Threading.Thread(() => Messages.Post("low", "Note", "from outside"));
        posting.Start();
        // Joining makes sure the message is posted before the next check, which shows that it
        // waits for a frame and isn't delivered on the posting thread.
        posting.Join();
        Messages.Post("nobody", "Note", null);
        Assert.Equal("secret", below.Notes[^1]);
        Engine.Run(frames: 1);
        Assert.Equal("text from outside", below.Notes[^1]);
        // An exception in the called method ends up in the log and doesn't come back to the
        // sender.
        low.Send("Fail");
        Assert.Equal(["It opened itself.", "InvalidOperationException: it failed"], TakeLog());
    }

    [Fact]
    public void Authored_listeners_run_first_and_stay()
    {
        var heard = Make("heard", null, 1).Get<Numbered>()!;
        var changed = new SceneEvent<int>();
        // With HasArgument the listener gets its own fixed argument; without it, as in the third
        // one, it gets the value raised, so 3 arrives as "int 3".
        changed.Authored.Add(new AuthoredListener { Target = heard, Method = "Note", HasArgument = true, Argument = "off" });
        changed.Authored[0].Enabled = false;
        changed.Authored.Add(new AuthoredListener { Target = heard, Method = "Note", HasArgument = true, Argument = "own" });
        changed.Authored.Add(new AuthoredListener { Target = heard, Method = "Note" });
        changed.Add(value => heard.Notes.Add($"code {value}"));
        changed.Raise(3);
        Assert.Equal(["text own", "int 3", "code 3"], heard.Notes);
        heard.Notes.Clear();
        // This removes listeners added by code only. The authored ones stay, and the one switched
        // on afterwards is heard in its place at the front.
        changed.RemoveAll();
        changed.Authored[0].Enabled = true;
        changed.Raise(4);
        Assert.Equal(["text off", "text own", "int 4"], heard.Notes);
    }

    /// <summary>An object with a numbered component where the number isn't 0.</summary>
    private SceneObject Make(string name, SceneObject? parent, int number)
    {
        SceneObject made = Engine.Scenes.Create(name);
        if (parent is not null) made.Transform.SetParent(parent.Transform);
        if (number != 0) made.Add<Numbered>().Number = number;
        return made;
    }

    private static string All(System.Action<List<INumbered>> search)
    {
        var found = new List<INumbered>();
        // The search fills the list it is handed, so the text shows both what was found and in
        // which order.
        search(found);
        return string.Join(' ', found.Select(component => component.Number));
    }

    private class Numbered : ScriptBehaviour, INumbered
    {
        public int Number { get; set; }

        public List<string> Notes { get; } = [];

        private void Note(int value) => Notes.Add($"int {value}");

        private void Note(string text) => Notes.Add($"text {text}");

        private void Note() => Notes.Add("nothing");

        private void Secret() => Notes.Add("secret");

        private void Fail() => throw new System.InvalidOperationException("it failed");
    }

    private sealed class Derived : Numbered;

    private sealed class Other : Behaviour;

    [NotByName]
    private abstract class Locked : ScriptBehaviour;

    private sealed class Closed : Locked
    {
        public void Open() => Log.Error("It opened itself.");
    }

    [Requires(typeof(Derived), typeof(Numbered), typeof(Other))]
    private sealed class Needy : Behaviour;
}
