using System;
using Stage.Platform;
using Stage.UI;
using Xunit;

namespace Stage.Tests.UI;

public class SteadyStateTests : UITest
{
    [Fact]
    public void A_frame_of_many_widgets_allocates_nothing()
    {
#if DEBUG
        Assert.Skip("Only optimised code allocates nothing here.");
#endif
        Engine.Scenes.Create("events").Add<EventSystem>();
        RectTransform view = Make("view", new Rect(0, 0, 1000, 700)), column = Make("column", new Rect(0, 0, 1000, 700), view);
        view.SceneObject.Add<ScrollView>().Content = column;
        column.SceneObject.Add<ColumnLayout>().ExpandsWidth = true;
        for (int i = 0; i < 50; i++)
        {
            RectTransform row = Make("row", default, column);
            row.SceneObject.Add<RowLayout>().ExpandsWidth = true;
            for (int j = 0; j < 20; j++)
            {
                RectTransform cell = Make("cell", new Rect(0, 0, 0, 14), row);
                cell.SceneObject.Add<Image>();
                cell.SceneObject.Add<Button>();
            }
        }

        Run(column, frames: 50);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Run(column, frames: 50);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(2, Layout.RunCount);
    }

    /// <summary>The mouse passes over the buttons, and layouts run.</summary>
    private void Run(RectTransform column, int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Platform.Send(new PlatformEvent(PlatformEventKind.PointerMoved, 0, 100 + i * 10, 300));
            Layout.MarkDirty((RectTransform)column.Children[i]);
            Engine.Run(frames: 1);
        }
    }
}
