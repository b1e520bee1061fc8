using System;
using System.Collections.Generic;
using System.IO;
using CV.Core;
using Stage;
using Stage.Device;

namespace Lyrra.Desktop;

/// <summary>
/// A file in the program's folder that says, a line of JSON for each call, what a service was asked. It starts afresh when it gets long.
/// </summary>
internal sealed class ServiceRecord(string name)
{
    public const int LongestFile = 1 << 20;

    private readonly string _path = Path.Combine(Application.PersistentFolder, name);
    private bool _hasFailed;

    public void Write(string operation, params (string Name, object? Value)[] values)
    {
        var line = new Dictionary<string, object?> { ["time"] = DateTime.UtcNow.ToString("O"), ["operation"] = operation };
        foreach ((string key, object? value) in values) line[key] = value;
        try
        {
            string text = Json.Write(line, static value => value switch
            {
                EngineObject thing => thing.Name,
                Enum choice => choice.ToString(),
                _ => value,
            });
            var file = new FileInfo(_path);
            using StreamWriter writer = file.Exists && file.Length < LongestFile ? file.AppendText() : file.CreateText();
            writer.WriteLine(text);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!_hasFailed) Log.Warning($"The record {name} can't be written. {error.Message}");
            _hasFailed = true;
        }
    }
}
