/*
 * Gives scripts a material's colour and main texture placement by name, and passes keys it doesn't
 * know on to the material's shader properties.
 */
using CV.Core;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>What scripts see of a material. All other keys are kinds of shader values.</summary>
public sealed class MaterialInspector(Material? material_) : Inspector<Material?>(material_)
{
    private static readonly ScriptMembers<MaterialInspector> _members = new ScriptMembers<MaterialInspector>()
        .Kept("color", it => it.Value.Expose(material => material.Colour, (material, colour) => material.Colour = colour))
        .Kept("main_texture_offset", it => it.Value.Expose(
            material => material.MainTextureOffset, (material, offset) => material.MainTextureOffset = offset))
        .Kept("main_texture_scale", it => it.Value.Expose(
            material => material.MainTextureScale, (material, scale) => material.MainTextureScale = scale))
        .Kept("shader_props", it => it.Value is { IsAlive: true } material ? new ShaderPropertiesInspector(material) : null);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Looks up the member "shader_props" by its name and asks it for the key. That member has to
    /// stay in the table under this name, or the lookup finds nothing to ask. It is null for a
    /// destroyed material.
    /// </summary>
    protected override bool TryGet(object? key_, out object? result_) => this.ScriptGet("shader_props").ScriptTryGet(key_, out result_);
}
