using CV.Core;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>What scripts see of a parameter that an animator's controller declares.</summary>
public sealed class AnimatorControllerParameterInspector(AnimatorParameter parameter_) : Inspector<AnimatorParameter>(parameter_)
{
    private static readonly ScriptMembers<AnimatorControllerParameterInspector> _members =
        new ScriptMembers<AnimatorControllerParameterInspector>()
            .Value("name", it => it.Value.Name)
            .Value("type", it => it.Value.Type);

    protected override ScriptMembers Members => _members;
}
