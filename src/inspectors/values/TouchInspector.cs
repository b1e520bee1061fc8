/*
 * Lets scripts read a touch by key: its id, positions, movement, start time and phase. One static
 * table serves all inspectors, and each entry reads from the inspector it is given.
 */
using CV.Core;
using Stage.Input;

namespace CV.Praxel;

/// <summary>A touch as it was when it was told.</summary>
public sealed class TouchInspector(Touch touch) : Inspector<Touch>(touch)
{
    private static readonly ScriptMembers<TouchInspector> _members = new ScriptMembers<TouchInspector>()
        .Value("touch_id", it => it.Value.Id)
        .Value("position", it => it.Value.Position)
        .Value("delta", it => it.Value.Delta)
        .Value("start_position", it => it.Value.StartPosition)
        .Value("start_time", it => it.Value.StartTime)
        .Value("phase", it => it.Value.Phase);

    protected override ScriptMembers Members => _members;
}
