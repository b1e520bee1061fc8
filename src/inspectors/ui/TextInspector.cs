/*
 * Adds the text of a plain label to the keys that behaviours share; a label that is null or gone
 * has no "text".
 */
using CV.Core;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A plain text as scripts see it.</summary>
public sealed class TextInspector(Label? label) : BehaviourInspector(label)
{
    private static readonly ScriptMembers<TextInspector> _members = new ScriptMembers<TextInspector>(CommonMembers)
        .Kept("text", it => ((Label?)it.Value).Expose(label => label.Text, (label, text) => label.Text = text));

    protected override ScriptMembers Members => _members;
}
