/*
 * Exposes a renderer's enabled state, visibility, bounds and materials to scripts. The table is
 * protected so that inspectors of special renderers can build theirs on it.
 */
using CV.Core;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A renderer as scripts see it.</summary>
public class RendererInspector(Renderer? renderer) : Inspector<Renderer?>(renderer)
{
    protected static readonly ScriptMembers<RendererInspector> CommonMembers = new ScriptMembers<RendererInspector>()
        .Kept("enabled", it => it.Value.Expose(renderer => renderer.Enabled, (renderer, on) => renderer.Enabled = on))
        .Value("is_visible", it => it.Live?.IsVisible ?? false)
        .Value("bounds", it => it.Live?.Bounds ?? default)
        .Value("material", it => it.Live?.Material)
        .Value("materials", it => it.Live?.Materials)
        .Value("shared_material", it => it.Live?.SharedMaterial)
        .Value("shared_materials", it => it.Live?.SharedMaterials);

    protected override ScriptMembers Members => CommonMembers;

    /// <summary>
    /// Null for a dead renderer too, so is_visible then reads false, bounds default and the
    /// materials null.
    /// </summary>
    private Renderer? Live => Value is { IsAlive: true } ? Value : null;
}
