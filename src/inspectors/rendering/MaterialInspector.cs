using System;
using CV.Core;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A material as scripts see it. All other keys are kinds of shader values.</summary>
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

    protected override bool TryGet(object? key_, out object? result_) => this.ScriptGet("shader_props").ScriptTryGet(key_, out result_);
}

/// <summary>The values that a material's shader takes, by kind and then by name.</summary>
public sealed class ShaderPropertiesInspector(Material? material_) : Inspector<Material?>(material_)
{
    private static readonly ScriptMembers<ShaderPropertiesInspector> _members = new ScriptMembers<ShaderPropertiesInspector>()
        .Kept("floats", it => it.Index((m, name) => m.GetFloat(name), (m, name, number) => m.SetFloat(name, number)))
        .Kept("ints", it => it.Index((m, name) => m.GetInt(name), (m, name, number) => m.SetInt(name, number)))
        .Kept("colors", it => it.Index((m, name) => m.GetColour(name), (m, name, colour) => m.SetColour(name, colour)))
        .Kept("float_arrays", it => it.Index((m, name) => m.GetFloats(name), (m, name, numbers) => m.SetFloats(name, numbers)))
        .Kept("color_arrays", it => it.Index((m, name) => m.GetColours(name), (m, name, colours) => m.SetColours(name, colours)));

    protected override ScriptMembers Members => _members;

    private ValueIndex<T> Index<T>(Func<Material, string, T> get_, Action<Material, string, T> set_) => new(
        name => Value is { IsAlive: true } material && material.Has(name),
        name => Value.Expose(material => get_(material, name), (material, value) => set_(material, name, value))!);
}
