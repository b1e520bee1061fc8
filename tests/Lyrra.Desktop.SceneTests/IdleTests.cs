using System;
using System.Reflection;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class IdleTests
{
    [Theory]
    [InlineData("canvases")]
    [InlineData("controls")]
    [InlineData("hub/catalog-sixty")]
    [InlineData("images")]
    [InlineData("lights")]
    [InlineData("scrolling")]
    [InlineData("texts")]
    public void A_page_on_which_nothing_happens_costs_no_memory_and_isnt_drawn_again(string page) => WindowHost.Draw(320, 180, (engine, display) =>
    {
        display.DrawsEachFrame = true;
        engine.Scenes.Load($"gallery/{page}");
        engine.Run(frames: 60);
        long before = GC.GetAllocatedBytesForCurrentThread();
        engine.Run(frames: 30);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal((0, true), (display.Device.Counts.Uploads, display.IsResting));
    }, components: [Assembly.Load("Gallery"), typeof(CV.Praxel.DialogBase).Assembly]);
}
