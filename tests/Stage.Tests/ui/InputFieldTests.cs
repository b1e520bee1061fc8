using System;
using System.Collections.Generic;
using System.Linq;
using Stage.Input;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;
using static Stage.UI.ContentType;

namespace Stage.Tests.UI;

public class InputFieldTests : UITest
{
    private readonly InputField _field;
    private readonly List<string> _events = [];

    public InputFieldTests()
    {
        Engine.Scenes.Create("events").Add<EventSystem>();
        RectTransform place = Make("field", new Rect(100, 100, 200, 30));
        place.SceneObject.Add<Image>();
        _field = place.SceneObject.Add<InputField>();
        _field.TextLabel = Make("text", default, place).SceneObject.Add<MeshTextUI>();
        _field.Placeholder = Make("placeholder", default, place).SceneObject.Add<Image>();
        _field.OnChange.Add(text => _events.Add($"changed {text}"));
        _field.OnEndEdit.Add(text => _events.Add($"end {text}"));
        _field.OnKeyboardStatus.Add(status => _events.Add($"{status}"));
    }

    public static TheoryData<ContentType, string, string> Contents => new()
    {
        { Standard, "a1é\t仮\n", "a1é仮" },
        { IntegerNumber, "12a", "12" },
        { IntegerNumber, "-1-2.5", "-125" },
        { DecimalNumber, "-1.2.5,", "-1.25" },
        { Alphanumeric, "a 1-ß!", "a1ß" },
        { Name, "anna  von o'neil-smith3", "Anna Von O'neil-Smith" },
        { EmailAddress, "a.b@c@d e", "a.b@cde" },
        { Pin, "1a2", "12" },
        { Custom, "abc", "ABC" },
    };

    [Theory]
    [MemberData(nameof(Contents))]
    public void Each_content_takes_its_characters(ContentType content, string typed, string taken)
    {
        _field.ContentType = content;
        _field.Validate = (_, _, character) => char.ToUpperInvariant(character);
        _field.Focus();
        Type(typed);
        Assert.Equal((taken, content == Pin ? "••" : taken), (_field.Text, _field.TextLabel!.Text));
    }

    [Fact]
    public void Keys_edit_the_text()
    {
        (string Keys, string Text)[] rows =
        [
            ("one two", "one two|"), ("^Left", "one |two"), ("Backspace", "one|two"), ("Home", "|onetwo"), ("Delete", "|netwo"),
            ("+^Right", "netwo|"), ("x", "x|"),
            ("👍🏽e\u0301", "x👍🏽e\u0301|"), ("Left", "x👍🏽|e\u0301"), ("Backspace", "x|e\u0301"),
            ("^A", "xe\u0301|"), ("^X", "|"), ("^V", "xe\u0301|"), ("+Home", "|xe\u0301"), ("Right", "xe\u0301|"),
        ];
        _field.Focus();
        foreach ((string keys, string text) in rows)
        {
            string name = keys.TrimStart('+', '^');
            if ((name.Length > 1 || name != keys) && Enum.TryParse(name, out Key key)) Press(key, keys);
            else Type(keys);
            Assert.Equal((keys, text), (keys, _field.Text.Insert(_field.Caret, "|")));
        }

        _field.Text = "";
        _field.HasLines = true;
        Type("first");
        Press(Key.Enter);
        Type("2\r\n3rd");
        Press(Key.Up);
        Press(Key.Up);
        Assert.Equal(("first\n2\n3rd", 2), (_field.Text, _field.Caret));
        Press(Key.Down);
        Press(Key.End);
        Assert.Equal(7, _field.Caret);

        // Lines are those that are seen.
        (_field.TextLabel!.FontSize, _field.TextLabel.RectTransform.SizeDelta) = (20, new(100, 100));
        _field.Text = "one two three four";
        foreach ((Key key, int place) in (ReadOnlySpan<(Key, int)>)[(Key.Up, 0), (Key.End, 7), (Key.Down, 16), (Key.Home, 8), (Key.Up, 0), (Key.Down, 8), (Key.Down, 18)])
        {
            Press(key);
            Assert.Equal((key, place), (key, _field.Caret));
        }
    }

    [Theory]
    [InlineData(Standard)]
    [InlineData(Password)]
    public void Steps_are_taken_back_and_made_again(ContentType content)
    {
        _field.ContentType = content;
        Platform.Clipboard = "copied";
        _field.Focus();
        foreach (char letter in "one two") Type($"{letter}");
        Press(Key.Backspace);
        Press(Key.Backspace);
        Press(Key.V, "^");
        (string Keys, string Text)[] rows =
        [
            ("^Z", "one t|"), ("^Z", "one two|"), ("^Z", "one |"), ("^Y", "one two|"), ("+^Z", "one t|"), ("^Y", "one tcopied|"), ("^Y", "one tcopied|"),
            ("^Z", "one t|"), ("^Z", "one two|"), ("^Z", "one |"), ("^Z", "|"), ("^Z", "|"),
        ];
        foreach ((string keys, string text) in rows)
        {
            _events.Clear();
            string before = _field.Text;
            Press(Enum.Parse<Key>(keys[^1..]), keys);
            Assert.Equal((keys, text), (keys, _field.Text.Insert(_field.Caret, "|")));
            Assert.Equal(before == _field.Text ? [] : [$"changed {_field.Text}"], Take());
        }

        // A step forward can't take away a text that was typed since, and a text that code sets isn't a step.
        Type("x");
        Press(Key.Y, "^");
        _field.Text = "set";
        Press(Key.Z, "^");
        Assert.Equal(("set", "copied"), (_field.Text, Platform.Clipboard));
    }

    [Fact]
    public void A_double_click_selects_a_word_and_the_mouse_is_a_beam_over_the_field()
    {
        _field.Text = "one two";
        RectTransform text = _field.TextLabel!.RectTransform;
        (text.AnchorMin, text.AnchorMax, text.SizeDelta) = (default, System.Numerics.Vector2.One, default);
        Engine.Run(frames: 1);
        float x = 200 + _field.TextLabel.FindCaret(5).X;
        (ContentType Content, int Frames, string Selected)[] rows = [(Standard, 1, "two"), (Standard, 60, ""), (Password, 1, "one two")];
        foreach ((ContentType content, int frames, string selected) in rows)
        {
            _field.ContentType = content;
            Engine.Run(frames: 60);
            Click();
            Engine.Run(frames);
            Click();
            Assert.Equal(selected, _field.Text[int.Min(_field.SelectionStart, _field.Caret)..int.Max(_field.SelectionStart, _field.Caret)]);
        }

        Assert.Equal(PointerShape.Text, Platform.PointerShape);
        _field.Interactable = false;
        Engine.Run(frames: 1);
        Assert.Equal(PointerShape.Arrow, Platform.PointerShape);
        _field.Interactable = true;
        Engine.Run(frames: 1);
        Send(new PlatformEvent(PointerMoved, 0, 900, 500));
        Assert.Equal(PointerShape.Arrow, Platform.PointerShape);

        void Click()
        {
            Send(new PlatformEvent(ButtonDown, 0, x, 115));
            Send(new PlatformEvent(ButtonUp, 0, x, 115));
        }
    }

    [Fact]
    public void A_limit_cuts_what_is_too_long()
    {
        _field.CharacterLimit = 3;
        _field.Focus();
        Platform.Clipboard = "12345";
        Press(Key.V, "^");
        Assert.Equal("123", _field.Text);
        Press(Key.Backspace);
        Type("👍");
        Assert.Equal("12", _field.Text);
    }

    [Fact]
    public void Typing_ends_with_enter_escape_or_a_press_elsewhere()
    {
        _field.Text = "old";
        _events.Clear();
        Send(new PlatformEvent(ButtonDown, 0, 150, 110));
        Assert.Equal((true, 0), (_field.IsFocused, Platform.Caret!.Value.Width));
        Type("er");
        Press(Key.Enter);
        Assert.Equal(["Visible", "changed older", "Done", "end older"], Take());
        Assert.Null(Platform.Caret);
        Send(new PlatformEvent(ButtonUp, 0, 150, 110));
        _field.Unfocus();
        Take();

        _field.Focus();
        Type("!");
        Press(Key.Escape);
        Assert.Equal(["Visible", "changed older!", "Canceled", "changed older", "end older"], Take());
        Assert.False(Keyboard.WentDown(Key.Escape));
        _field.Focus();
        Press(Key.Escape);
        Assert.Equal(["Visible", "Canceled", "changed older", "end older"], Take());

        // Who hears of the end can have the player go on.
        Action<string> goOn = _ => _field.Focus();
        _field.OnEndEdit.Add(goOn);
        _field.Focus();
        Press(Key.Enter);
        _field.OnEndEdit.Remove(goOn);
        Assert.Equal((true, "Visible, Done, end older, Visible"), (_field.IsFocused, string.Join(", ", Take())));
        _field.Unfocus();
        Take();

        // A text that was typed just before the press counts.
        _field.Focus();
        Send(new(TextEntered, Text: "?"), new(ButtonDown, 0, 900, 500));
        Assert.Equal(["Visible", "changed older?", "LostFocus", "end older?"], Take());
        _field.Focus();
        _field.SceneObject.Add<CanvasGroup>().Interactable = false;
        Assert.Equal((false, "Visible, LostFocus, end older?"), (_field.IsFocused, string.Join(", ", Take())));
    }

    [Theory]
    [InlineData("Done", Key.Enter, "older")]
    [InlineData("Canceled", Key.Escape, "old")]
    [InlineData("changed old", Key.Escape, "old")]
    public void Whatever_tells_of_the_end_can_have_the_player_go_on(string news, Key key, string text)
    {
        _field.Text = "old";
        _field.Focus();
        Type("er");
        _field.OnKeyboardStatus.Add(status => GoOn($"{status}"));
        _field.OnChange.Add(changed => GoOn($"changed {changed}"));
        Press(key);
        Type("!");
        Assert.Equal((true, text + "!"), (_field.IsFocused, _field.Text));

        void GoOn(string heard)
        {
            if (heard == news) _field.Focus();
        }
    }

    [Fact]
    public void A_draft_is_shown_but_no_part_of_the_text()
    {
        Assert.True(_field.Placeholder!.Enabled);
        _field.Focus();
        Send(new PlatformEvent(TextDrafted, 0, 0, 3, "か"));
        Assert.Equal(("", "か", false), (_field.Text, _field.TextLabel!.Text, _field.Placeholder.Enabled));
        Type("可");
        Assert.Equal(("可", "可"), (_field.Text, _field.TextLabel.Text));
    }

    [Fact]
    public void Pointers_place_the_caret_and_select_and_long_texts_follow_it()
    {
        RectTransform text = _field.TextLabel!.RectTransform;
        (text.AnchorMin, text.AnchorMax, text.SizeDelta) = (default, System.Numerics.Vector2.One, default);
        _field.TextLabel.FontSize = 20;
        _field.Text = "an m is wide";
        float EdgeOf(int place) => 100 + _field.TextLabel.FindCaret(place).X + 100;
        Send(new PlatformEvent(ButtonDown, 0, EdgeOf(4) - 1, 115));
        Assert.Equal((4, 4), (_field.SelectionStart, _field.Caret));
        Send(new PlatformEvent(PointerMoved, 0, EdgeOf(7) + 1, 115));
        Send(new PlatformEvent(PointerMoved, 0, EdgeOf(1) + 1, 115));
        Assert.Equal((4, 1), (_field.SelectionStart, _field.Caret));
        Send(new PlatformEvent(ButtonUp, 0, EdgeOf(1) + 1, 115));
        Type("x");
        Assert.Equal("ax is wide", _field.Text);

        Type(new string('m', 40) + "  ");
        Engine.Run(frames: 1);
        Assert.InRange(Platform.Caret!.Value.X, 290, 300.1f);
        Press(Key.Home);
        Engine.Run(frames: 1);
        Assert.Equal(100, Platform.Caret!.Value.X, 0.1f);
        _field.Unfocus();
        Engine.Run(frames: 1);
        Assert.Equal(default, text.AnchoredPosition);
        Assert.Null(_field.SceneObject.Transform.Find("Caret"));
    }

    [Fact]
    public void A_field_that_has_no_room_left_can_still_be_typed_in()
    {
        _field.RectTransform.SetInset(Edge.Left, 100, -4);
        _field.Focus();
        Type("Ann");
        Engine.Run(frames: 2);
        Assert.Equal(("Ann", 96), (_field.Text, Platform.Caret!.Value.X));
    }

    private void Type(string text) => Send(new PlatformEvent(TextEntered, Text: text));

    private void Press(Key key, string with = "")
    {
        var modifiers = new List<Key>();
        if (with.Contains('+')) modifiers.Add(Key.LeftShift);
        if (with.Contains('^')) modifiers.Add(Key.LeftControl);
        Send([
            .. modifiers.Select(modifier => new PlatformEvent(KeyDown, (long)modifier)), new(KeyDown, (long)key), new(KeyUp, (long)key),
            .. modifiers.Select(modifier => new PlatformEvent(KeyUp, (long)modifier))]);
    }

    private void Send(params PlatformEvent[] events)
    {
        foreach (PlatformEvent happened in events) Platform.Send(happened);
        Engine.Run(frames: 1);
    }

    private string[] Take()
    {
        string[] events = [.. _events];
        _events.Clear();
        return events;
    }
}
