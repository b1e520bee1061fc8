using System;
using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>
/// Waits that routines yield until the player's side of the session has done something. Offered to programs that build on this one.
/// </summary>
public static class WaitUntil
{
    /// <summary>Sends the command, and waits until the simulations have had it. Without a command there is nothing to wait for.</summary>
    public static WaitForCallback? UserCommandProcessed(UserCommand? command)
    {
        if (command is null) return null;
        GameUX session = GameManager.UX ?? throw new InvalidOperationException("No session runs that could process a command");
        var wait = new WaitForCallback();
        command.OnProcessed += wait.OnCallbackComplete;
        session.QueueUserCommand(command);
        return wait;
    }

    /// <inheritdoc cref="UserCommandProcessed"/>
    /// <param name="onResponse">Takes the answer of a server.</param>
    public static WaitForCallback NamedCommandProcessed(
        string name, Dictionary<string, object?>? parameters, Action? onProcessed = null, Action<object?>? onResponse = null) =>
        UserCommandProcessed(new NamedCommand(name, parameters) { OnProcessed = onProcessed, OnResponse = onResponse })!;

    /// <summary>Opens a dialog, and waits until it is gone for good. One that never comes is gone when its place on the stack is.</summary>
    public static WaitForCallback PushedDialogIsPopped<TDialog>(object? setupState) where TDialog : DialogBase
    {
        UIManager dialogs = UIManager.Instance ?? throw new InvalidOperationException("No scene has brought a user interface");
        return new WaitForEnd(dialogs.Push(typeof(TDialog), setupState));
    }

    public class WaitForCallback : Wait
    {
        private bool _isComplete;

        public override bool IsOver => _isComplete;

        public void OnCallbackComplete() => _isComplete = true;
    }

    private sealed class WaitForEnd(DialogStackInfo? entry) : WaitForCallback
    {
        public override bool IsOver => base.IsOver || entry is not { IsOver: false } and not { Dialog.IsAlive: true };
    }
}
