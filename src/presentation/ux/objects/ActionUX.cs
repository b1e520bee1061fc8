using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Shows one run of an action. It tells scripts that the action begins and ends, and ends after that.</summary>
public class ActionUX : UXObject
{
    private static readonly ScriptMembers<ActionUX> _members = new ScriptMembers<ActionUX>(UXMembers)
        .Value("action", shown => shown.Action);

    public ActionUX(SimAction action_, UXObject? owner_, UXManager manager_) : base(manager_, owner_, null, action_, null)
    {
        Action = action_;
        InitializeOrDestroy();
    }

    public SimAction Action { get; }

    protected override ScriptMembers Members => _members;

    /// <param name="event_">The one that tells of the action, while it is being published.</param>
    public void Begin(IEventScope?[] scopes_, Event event_) => throw new NotSupportedException("ActionUX.Begin is missing");
}
