/*
 * Checks tweens that write text, turn an object to a point or lead it along a route. The text
 * tests jump a tween to whole seconds without running frames, while the others run slightly longer
 * than the tween and look at the end.
 */
using System.Collections.Generic;
using System.Numerics;
using Stage.Text;
using Stage.Tweens;
using Xunit;

namespace Stage.Tests.Tweens;

public class WritingTests : TweenTest
{
    [Fact]
    public void A_text_is_written_over_another_one()
    {
        Assert.Equal(["abcd", "1bcd", "12cd", "123d", "1234"], Write("abcd", "1234"));
        // Tags take no time and come with the next character that is seen, and the emoji counts as
        // one, so four characters fill four seconds.
        Assert.Equal(["", "<b>a", "<b>ab", "<b>ab</b>c", "<b>ab</b>c😀"], Write("", "<b>ab</b>c😀"));
        // As plain text these are 8 characters, two for each second.
        Assert.Equal(["", "<b", "<b>a", "<b>ab<", "<b>ab</b"], Write("", "<b>ab</b", richText: false));
        // What isn't written yet is filled with 7, but the space stays a space, so the second step
        // changes nothing.
        Assert.Equal(["x", "1 77", "1 77", "1 27", "1 23"], Write("x", "1 23", filling: TextFilling.Custom));
    }

    [Fact]
    public void An_object_turns_to_a_point()
    {
        Box.Position = new Vector3(1, 0, 0);
        // Turning about Y alone leaves out the height of 5, so the box looks straight along X.
        Tween.LookAt(Box, Properties.Rotation, Properties.Position, new Vector3(6, 5, 0), 0.5f, TurnAxis.Y);
        Pass(0.6);
        Assert.True(Vector3.Distance(Vector3.UnitX, Box.Forward) < 0.001f);
        // Its own place gives no direction to look in, so the rotation has to stay.
        Tween.LookAt(Box, Properties.Rotation, Properties.Position, Box.Position, 0.1f);
        Pass(0.2);
        Assert.True(Vector3.Distance(Vector3.UnitX, Box.Forward) < 0.001f);
    }

    /// <summary>
    /// The box starts at (2, 2, 2): from above it keeps its Y, from the side its Z.
    /// </summary>
    [Theory]
    [InlineData(PathMode.Full, 5, 4, 3)]
    [InlineData(PathMode.FromAbove, 5, 2, 3)]
    [InlineData(PathMode.FromTheSide, 5, 4, 2)]
    public void A_route_moves_what_its_mode_says(PathMode mode, float x, float y, float z)
    {
        Box.Position = new Vector3(2);
        Tween.Follow(Box, Properties.Position, new Route([Vector3.Zero, new Vector3(5, 4, 3)]), 0.5f, mode);
        Pass(0.6);
        Assert.Equal(new Vector3(x, y, z), Box.Position);
    }

    private List<string> Write(string before, string after, bool richText = true, TextFilling filling = TextFilling.None)
    {
        Label label = Box.SceneObject.Get<Label>() ?? Box.SceneObject.Add<Label>();
        label.Enabled = false;
        label.Text = before;
        Tween tween = Tween.Write(label, after, 4, richText, filling, "7").With(Ease.Linear);
        var texts = new List<string>();
        for (int second = 0; second < 5; second++)
        {
            tween.GoTo(second);
            texts.Add(label.Text);
        }

        tween.Rewind();
        Assert.Equal(before, label.Text);
        // The label is used again by the next call, so no tween may be left on it.
        tween.Kill();
        return texts;
    }
}
