using CV.Core;
using Stage.Text;

namespace CV.Praxel;

/// <summary>The same for a text in a canvas, with how it is laid out.</summary>
public sealed class MeshTextUIInspector(MeshTextUI? label_) : MeshTextInspector(label_)
{
    private static readonly ScriptMembers<MeshTextUIInspector> _members = new ScriptMembers<MeshTextUIInspector>(CommonMembers)
        .Kept("page_count", it => it.Label.Expose(label => label.PageCount, 0))
        .Kept("text_info", it => it.Label.Expose(label => label.Info, null));

    protected override ScriptMembers Members => _members;

    /// <summary>Its object may outlive it.</summary>
    protected override bool TryGet(object? key_, out object? result_) => this.ScriptGet("game_object").ScriptTryGet(key_, out result_);
}
