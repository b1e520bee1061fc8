using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using Lyrra.Desktop;
using Silk.NET.OpenGL;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks.Play;

/// <summary>
/// The program in its own window, from its start on, with a new player. The window passes on everything, except that its clock can go faster:
/// with each picture that is shown it jumps ahead.
/// </summary>
/// <param name="rate">How fast the clock goes.</param>
internal sealed class PlayedProgram(SdlPlatform window, double rate, Func<PlayedProgram, Task> play) : IPlatform
{
    private readonly List<PlatformEvent> _events = [];
    private Task? _played;
    private double _skipped, _shown;

    public double Now => window.Now + _skipped;

    public double Uptime => window.Uptime;

    public int Width => window.Width;

    public int Height => window.Height;

    public float Density => window.Density;

    public bool StaysAwake { get => window.StaysAwake; set => window.StaysAwake = value; }

    public GL? Graphics => window.Graphics;

    public bool VerticalSync { get => window.VerticalSync; set => window.VerticalSync = value; }

    public float RefreshRate => window.RefreshRate;

    public string Clipboard { get => window.Clipboard; set => window.Clipboard = value; }

    public PointerShape PointerShape { get => window.PointerShape; set => window.PointerShape = value; }

    public Battery Battery => window.Battery;

    /// <summary>Until the player has done everything.</summary>
    /// <param name="options">On the command line. Without any, a new player begins in the catalog.</param>
    public static void Run(double rate, Func<PlayedProgram, Task> play, params string[] options)
    {
        PlayedProgram? played = null;
        string folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
        int result = Host.Run(options is [] ? ["--profile", "Ann"] : options, window => played = new PlayedProgram(window, rate, play), folder);
        Directory.Delete(folder, recursive: true);
        if (result != 0) throw new InvalidOperationException("The program doesn't start.");
        played!._played!.GetAwaiter().GetResult();
    }

    /// <summary>Presses the first of these buttons that is there.</summary>
    public async Task Click(params string[] labels)
    {
        var button = new AwaitedButton(labels);
        await Frame.Until(button.HasCome);
        _events.AddRange(Clicks.At(button.Place));
    }

    public ReadOnlySpan<PlatformEvent> BeginFrame()
    {
        _played ??= Play();
        _events.InsertRange(0, window.BeginFrame());
        PlatformEvent[] events = [.. _events];
        _events.Clear();
        return events;

        async Task Play()
        {
            try
            {
                await play(this);
            }
            finally
            {
                Engine.Current.Quit();
            }
        }
    }

    public void Present(bool atOnce)
    {
        window.Present(atOnce);
        // No frame pays for the picture before.
        window.Graphics!.Finish();
        _skipped += (window.Now - _shown) * (rate - 1);
        _shown = window.Now;
    }

    public void WaitUntil(double moment, bool roughly) => window.WaitUntil(moment - _skipped, roughly);

    public bool TryResize((int Width, int Height) size) => window.TryResize(size);

    public void EnterText(Rect? caret) => window.EnterText(caret);

    public bool OpenLink(Uri address) => false;

    public void Dispose() => window.Dispose();
}
