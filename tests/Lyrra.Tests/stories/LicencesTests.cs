using System.IO;
using Lyrra.Workshop.Stories;
using Xunit;

namespace Lyrra.Tests.Stories;

public class LicencesTests
{
    [Theory]
    [InlineData("MIT", "© Ann Reed", null, "1.2.0\n================================================================================\n\nThe MIT License (MIT)\n\nCopyright (c) Ann Reed\n\nPermission is hereby granted")]
    [InlineData("MIT", "Copyright 2024 Ann Reed", null, "\n\nCopyright 2024 Ann Reed\n\nPermission is hereby granted")]
    [InlineData("MIT", "", null, "Copyright (c) The Reeds\n\nPermission is hereby granted")]
    [InlineData("Zlib", "", "As it is.", "Reed.Core 1.2.0\n================================================================================\n\nAs it is.\n\nAnd its parts.")]
    [InlineData("docs\\terms.txt", "", null, "As its terms say.\n\nAnd its parts.")]
    [InlineData("Zlib", "", null, null)]
    public void A_package_ships_with_its_licence_or_not_at_all(string licence, string copyright, string? text, string? notice)
    {
        string packages = Directory.CreateTempSubdirectory("licences-").FullName;
        try
        {
            string folder = Directory.CreateDirectory(Path.Combine(packages, "reed.core/1.2.0")).FullName;
            File.WriteAllText(Path.Combine(folder, "reed.core.nuspec"),
                $"""<package xmlns="urn:any"><metadata><authors>The Reeds</authors><license type="{(licence.Contains('.') ? "file" : "expression")}">{licence}</license><copyright>{copyright}</copyright></metadata></package>""");
            // What a package says of others isn't its own licence.
            File.WriteAllText(Path.Combine(folder, "THIRD-PARTY-NOTICES.TXT"), "And its parts.\r\n");
            File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "docs")).FullName, "terms.txt"), "As its terms say.");
            if (text is not null) File.WriteAllText(Path.Combine(folder, "License.md"), text);

            if (notice is null) Assert.Contains("Reed.Core/1.2.0", Assert.Throws<InvalidDataException>(() => Licences.Collect(packages, ["Reed.Core/1.2.0"])).Message);
            else Assert.Contains(notice, Licences.Collect(packages, ["Reed.Core/1.2.0"]));
        }
        finally
        {
            Directory.Delete(packages, recursive: true);
        }
    }

    [Fact]
    public void Data_within_the_program_ships_with_its_licence() => Assert.Contains("UNICODE LICENSE V3", Licences.Collect("", []));
}
