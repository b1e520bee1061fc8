using CV.Core;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A text that appears letter by letter, as scripts see it. Text that a script writes appears so, too.</summary>
public sealed class TextAnimationInspector(TextAnimation? animation) : BehaviourInspector(animation)
{
    private static readonly ScriptMembers<TextAnimationInspector> _members = new ScriptMembers<TextAnimationInspector>(CommonMembers)
        .Kept("text", it => ((TextAnimation?)it.Value).Expose(
            animation => animation.Text, (animation, text) => animation.SetText(text, hides: true)));

    protected override ScriptMembers Members => _members;
}
