using System;
using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar;
using CV.Praxel;
using CV.Praxel.UI;
using Stage;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class HorizontalDialogSetTests : DialogTest
{
    [Fact]
    public void The_dialog_of_the_page_that_is_shown_has_the_focus()
    {
        Write("set.json", """
            { "object": { "rect": { "size": [100, 100] }, "components": {
                "HorizontalSnapView": { "content": "#pages", "viewport": "#" },
                "HorizontalDialogSet": { "horizontalScrollSnap": "#", "scrollRect": "#", "startDialog": 1, "buttons": ["#first:Button", "#second:Button"] } },
              "children": [ { "id": "pages" },
                { "id": "first", "components": { "Button": {}, "IconButton": { "image": "#first:Image" }, "Image": {} } },
                { "id": "second", "components": { "Button": {}, "IconButton": { "image": "#second:Image" }, "Image": {} } } ] } }
            """);
        var set = Engine.Assets.LoadBuiltIn<SceneObject>("set")!.Copy().Get<HorizontalDialogSet>()!;
        UI.RegisterDialogType<Card>(UI.Transform, Fading, DialogMode.Popup);
        var focus = new List<string>();
        Dialog.Happens = (dialog, what) =>
        {
            if (what is "focus" or "unfocus") focus.Add($"{dialog.GetType().Name} {what}");
        };
        set.Setup();
        set.AddDialog<Card>();
        set.AddDialog<Page>();
        UI.RegisterDialogType<Tip>(UI.Transform, "broken", DialogMode.Taptip);
        set.AddDialog<Tip>();
        RunUntil(() => focus.Count == 2);
        Assert.Equal(["Card unfocus", "Page focus"], focus);
        set.Buttons[0].Press();
        set.Buttons[0].Press();
        Assert.Equal(["Page unfocus", "Card focus"], focus.Skip(2));
        Engine.Run(frames: 30);
        Assert.Equal([1, 0.7f], set.Buttons.Select(button => button.Transform.LocalScale.X));
        Assert.Equal(["Card", "Page"], set.GetDialogs().Select(dialog => dialog.GetType().Name));
        Assert.Equal((0, 1), (UI.StackCount, set.GetDialogs()[0].SceneObject.Get<CanvasGroup>()!.Alpha));

        // A page can send the player back to the other one, and fail when he leaves.
        set.GetDialogs()[0].UnFocused += static () => throw new InvalidOperationException("It fails.");
        set.GetDialogs()[1].Focused += () => set.HorizontalScrollSnap!.GoTo(0);
        set.Buttons[1].Press();
        Assert.Equal((0, true, false), (set.HorizontalScrollSnap!.Page, set.GetDialogs()[0].InputEnabled, set.GetDialogs()[1].InputEnabled));
        TakeLog();
    }
}
