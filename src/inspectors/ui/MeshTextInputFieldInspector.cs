/*
 * Adds a typed field's text, content type and character limit to the keys that behaviours share,
 * and shuts off the remaining keys once the field is gone.
 */
using CV.Core;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A field that the player types in, as scripts see it.</summary>
public sealed class MeshTextInputFieldInspector(InputField? field) : BehaviourInspector(field)
{
    private static readonly ScriptMembers<MeshTextInputFieldInspector> _members =
        new ScriptMembers<MeshTextInputFieldInspector>(CommonMembers)
            .Kept("text", it => it.Field.Expose(field => field.Text, (field, text) => field.Text = text))
            .Kept("content_type", it => it.Field.Expose(field => field.ContentType, (field, type) => field.ContentType = type))
            .Kept("character_limit", it => it.Field.Expose(field => field.CharacterLimit, (field, limit) => field.CharacterLimit = limit));

    /// <summary>
    /// The cast can't fail, as the constructor takes nothing but an InputField.
    /// </summary>
    private InputField? Field => (InputField?)Value;

    protected override ScriptMembers Members => _members;

    /// <summary>Other keys die with the field.</summary>
    protected override bool TryGet(object? key, out object? result)
    {
        // Set first because base.TryGet, which would fill it, is skipped when the field is null or
        // gone.
        result = null;
        return Field is { IsAlive: true } && base.TryGet(key, out result);
    }
}
