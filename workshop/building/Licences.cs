using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Xml.Linq;

namespace Lyrra.Workshop.Stories;

/// <summary>The notice that ships with a release: the licences of all packages that it is made of, as their makers ask for it.</summary>
internal static class Licences
{
    /// <summary>The texts that a package brings along, in this order: its own licence, and what it owes to others.</summary>
    private static readonly string[] _own = ["LICENSE", "LICENCE", "COPYING"], _others = ["NOTICE", "THIRD-PARTY-NOTICES"];

    /// <summary>Native libraries whose packages don't speak of them.</summary>
    private static readonly Dictionary<string, string> _silent = new() { ["ppy.SDL3-CS"] = Sdl };

    /// <summary>The rules of plurals are data within the program itself.</summary>
    private const string Plurals = "src/foundation/localization/plurals/LICENSE.txt";

    /// <param name="folder">Where packages are restored to.</param>
    /// <param name="packages">Each with its version, like <c>NVorbis/0.10.5</c>.</param>
    /// <exception cref="InvalidDataException">A package has a licence whose text isn't known.</exception>
    public static string Collect(string folder, IEnumerable<string> packages)
    {
        var notices = new List<string> { "Lyrra contains these works of others:" };
        foreach (string package in packages.Order(StringComparer.OrdinalIgnoreCase))
            Add(package.Replace('/', ' '), Read(Path.Combine(folder, package.ToLowerInvariant()), package));
        Add("Unicode CLDR", ReadText(Path.Combine(StoryFolder.Root, Plurals)));
        return string.Join("\n\n", notices) + "\n";

        void Add(string work, string licence)
        {
            string line = new('=', 80);
            notices.Add($"{line}\n{work}\n{line}\n\n{licence}");
        }
    }

    private static string Read(string folder, string package)
    {
        string name = package.Split('/')[0];
        List<string> texts = [.. ReadTexts(folder, _own)];
        if (texts.Count == 0) texts.Add(FindNamed(folder, name, package));
        texts.AddRange(ReadTexts(folder, _others));
        if (_silent.TryGetValue(name, out string? more)) texts.Add(more);
        return string.Join("\n\n", texts);
    }

    private static IEnumerable<string> ReadTexts(string folder, string[] names) =>
        from file in Directory.GetFiles(folder)
        let place = Array.IndexOf(names, Path.GetFileNameWithoutExtension(file).ToUpperInvariant())
        where place >= 0
        orderby place
        select ReadText(file);

    private static string ReadText(string file) => File.ReadAllText(file).ReplaceLineEndings("\n").Trim();

    /// <summary>The licence that a package's description names: a file with a name of its own, or the usual text.</summary>
    private static string FindNamed(string folder, string name, string package)
    {
        XDocument description = XDocument.Load(Path.Combine(folder, $"{name.ToLowerInvariant()}.nuspec"));
        XElement? Element(string element) => description.Descendants().FirstOrDefault(one => one.Name.LocalName == element);
        string Find(string element) => Element(element)?.Value.Trim() ?? "";
        if (Element("license")?.Attribute("type")?.Value == "file") return ReadText(Path.Combine(folder, Find("license").Replace('\\', '/')));
        if (Find("license") != "MIT") throw new InvalidDataException($"The package {package} brings no text of its licence \"{Find("license")}\".");
        string holder = (Find("copyright") is { Length: > 0 } stated ? stated : Find("authors")).TrimStart('©', ' ');
        if (!holder.StartsWith("Copyright", StringComparison.OrdinalIgnoreCase)) holder = $"Copyright (c) {holder}";
        return $"The MIT License (MIT)\n\n{holder}\n\n{Mit}";
    }

    private const string Mit = """
        Permission is hereby granted, free of charge, to any person obtaining a copy
        of this software and associated documentation files (the "Software"), to deal
        in the Software without restriction, including without limitation the rights
        to use, copy, modify, merge, publish, distribute, sublicense, and/or sell
        copies of the Software, and to permit persons to whom the Software is
        furnished to do so, subject to the following conditions:

        The above copyright notice and this permission notice shall be included in all
        copies or substantial portions of the Software.

        THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR
        IMPLIED, INCLUDING BUT NOT LIMITED TO THE WARRANTIES OF MERCHANTABILITY,
        FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE
        AUTHORS OR COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER
        LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE, ARISING FROM,
        OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE
        SOFTWARE.
        """;

    private const string Sdl = """
        Simple DirectMedia Layer
        Copyright (C) 1997-2026 Sam Lantinga <slouken@libsdl.org>

        This software is provided 'as-is', without any express or implied
        warranty.  In no event will the authors be held liable for any damages
        arising from the use of this software.

        Permission is granted to anyone to use this software for any purpose,
        including commercial applications, and to alter it and redistribute it
        freely, subject to the following restrictions:

        1. The origin of this software must not be misrepresented; you must not
           claim that you wrote the original software. If you use this software
           in a product, an acknowledgment in the product documentation would be
           appreciated but is not required.
        2. Altered source versions must be plainly marked as such, and must not be
           misrepresented as being the original software.
        3. This notice may not be removed or altered from any source distribution.
        """;
}
