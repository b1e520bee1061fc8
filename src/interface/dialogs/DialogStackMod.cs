using System;
using System.Collections.Generic;

namespace CV.Praxel;

/// <summary>A change of the stack that waits for its turn.</summary>
public abstract class DialogStackMod
{
    /// <summary>From the bottom up.</summary>
    public List<DialogStackInfo> Stack { get; internal set; } = null!;

    public abstract void Execute();
}

public class DialogStackPush(DialogStackInfo info) : DialogStackMod
{
    public override void Execute()
    {
        if (!info.IsOver) Stack.Add(info);
    }
}

/// <summary>Ends dialogs from the top down to a class, an entry, a dialog or a number. Persistent ones stay, unless they are meant.</summary>
public class DialogStackPop : DialogStackMod
{
    private readonly Type? _type;
    private readonly DialogStackInfo? _info;
    private readonly DialogBase? _dialog;
    private readonly int _count = -1;
    private readonly bool _inclusive = true;
    private readonly bool _popPersistent;

    /// <param name="inclusive">Whether the topmost dialog of that class ends too.</param>
    public DialogStackPop(Type type, bool inclusive) => (_type, _inclusive) = (type, inclusive);

    public DialogStackPop(DialogStackInfo info, bool inclusive) => (_info, _inclusive) = (info, inclusive);

    public DialogStackPop(DialogBase dialog, bool inclusive) => (_dialog, _inclusive) = (dialog, inclusive);

    /// <param name="count">0 means all, less than that none.</param>
    /// <param name="popPersistent">Then only the title stays.</param>
    public DialogStackPop(int count, bool popPersistent = false) => (_count, _popPersistent) = (count, popPersistent);

    public override void Execute()
    {
        int from = FindStart();
        if (from < 0) return;
        if (!_inclusive) from++;
        var popped = new List<DialogStackInfo>();
        // Of what is released from the end on, the persistent ones are the last.
        for (int round = 0; round < 2; round++)
        {
            for (int i = from; i < Stack.Count; i++)
            {
                if ((Stack[i].DialogMode == DialogMode.Persistent) == (round == 0) && !Stays(Stack[i])) popped.Add(Stack[i]);
            }
        }

        for (int i = popped.Count - 1; i >= 0; i--) popped[i].dialogTypeInfo.Owner.EndDialog(popped[i]);
    }

    private int FindStart()
    {
        if (_type is not null) return Stack.FindLastIndex(info => info.DialogType == _type);
        if (_info is not null) return Stack.IndexOf(_info);
        if (_dialog is not null) return _dialog.IsAlive ? Stack.FindIndex(info => info.Dialog == _dialog) : -1;
        return _count < 0 ? -1 : _count == 0 ? 0 : Math.Max(Stack.Count - _count, 0);
    }

    private bool Stays(DialogStackInfo info) => _popPersistent
        ? info.DialogType == typeof(TitleDialog)
        : info.DialogMode == DialogMode.Persistent && info.DialogType != _type;
}
