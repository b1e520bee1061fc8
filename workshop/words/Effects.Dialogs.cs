using System.Collections.Generic;
using CV.Ivra;
using CV.Praxel;

namespace Lyrra.Workshop;

/// <remarks>Dialogs.</remarks>
public static partial class Effects
{
    /// <summary>
    /// Opens a dialog, and waits until it is gone. Its own scripts go on meanwhile, and end with it.
    /// <code>
    /// PushDialog(Name("request"), callbacks: new() { ["answer"] = Block(SimCommand("light")) }),
    /// PushDialog(Name("message_box"), callbacks: new() { ["ok"] = Block(PlaySound("bell")) }, ("title", Localized("knock")))
    /// </code>
    /// </summary>
    /// <param name="dialog">One that the story defines among its "dialogs", or one of the program's.</param>
    /// <param name="callbacks">Effects that the dialog's scripts, or the buttons of one of the program's dialogs, call by these names.</param>
    /// <param name="wait">False: the story goes on meanwhile.</param>
    public static Effect PushDialog(
        Term dialog, Dictionary<string, ProtoEffect>? callbacks = null, bool wait = true, params (string Name, Term Value)[] parameters) =>
        new PushDialogEffect
        {
            DialogType = dialog, Callbacks = callbacks, Block = wait ? true : default(Term?),
            Params = Parameters([("manage_tasks", true), .. parameters]),
        };

    /// <summary>Closes the dialog that the script belongs to, and ends its scripts. Nothing can stand behind it.</summary>
    public static Effect PopDialog() => new PopDialogEffect();
}
