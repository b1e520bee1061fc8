using System;
using System.IO;
using System.Text.Json;
using System.Threading.Tasks;
using Stage.Assets;

namespace Stage.Drawing;

/// <summary>Pictures and shaders as assets. Materials, sprites and atlases are data files.</summary>
internal static class DrawingLoaders
{
    private static readonly string[] _pictures = [".png", ".jpg", ".jpeg", ".webp"];

    /// <summary>The content of a file "x.texture": {"picture": "ground/stones", "filter": "Mipmapped", "wrap": "Repeat"}.</summary>
    private sealed record TextureFile(string Picture, string? Filter, string? Wrap);

    public static void AddTo(AssetLoaders loaders, DrawnWorld world)
    {
        loaders.Add(load => Task.FromResult(Expected(new Texture(Read(load)), load.Address)), _pictures);
        loaders.Add(async load => new Sprite { Name = NameOf(load.Address), Texture = await load.Need<Texture>(load.Address) }, _pictures);
        loaders.Add(load => Task.FromResult(Read(load)), _pictures);
        loaders.Add(async load => Expected(await LoadTexture(load), load.Address), ".texture");
        loaders.Add(load => Task.FromResult(world.Shaders.Read(load.Address, load.ReadText())), ".glsl");

        Texture Expected(Texture texture, string address)
        {
            texture.Name = NameOf(address);
            world.Expect(texture);
            return texture;
        }
    }

    private static async Task<Texture> LoadTexture(AssetLoad load)
    {
        TextureFile file = JsonSerializer.Deserialize<TextureFile>(load.ReadText(), JsonSerializerOptions.Web)!;
        Picture picture = await load.Need<Picture>(file.Picture);
        TextureFilter filter = file.Filter is { } name ? Enum.Parse<TextureFilter>(name) : TextureFilter.Linear;
        Texture texture = await Task.Run(() => filter == TextureFilter.Mipmapped ? Texture.WithCopies(picture) : new Texture(picture) { Filter = filter });
        if (file.Wrap is { } wrap) texture.Wrap = Enum.Parse<TextureWrap>(wrap);
        return texture;
    }

    private static Picture Read(AssetLoad load) => Picture.Decode(load.ReadBytes(), "it");

    private static string NameOf(string address) => Path.GetFileName(address);
}
