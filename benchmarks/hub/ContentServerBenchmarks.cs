/*
 * Compares ContentServer with HttpListener by downloading the same file over the loopback
 * connection. SetUp writes the file and starts both servers, and Download reads from either with
 * the same client and buffer, so the difference lies in the servers.
 */
using System;
using System.IO;
using System.Net;
using System.Net.Http;
using System.Threading.Tasks;
using BenchmarkDotNet.Attributes;
using Lyrra.Desktop;

namespace Lyrra.Benchmarks;

/// <summary>A download of 20 MB from this machine. Target: no slower than the server that comes with .NET.</summary>
public class ContentServerBenchmarks
{
    private readonly HttpClient _client = new();
    private readonly byte[] _buffer = new byte[1 << 18];
    private HttpListener _listener = null!;
    private ContentServer _server = null!;
    private string _folder = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _folder = Directory.CreateTempSubdirectory().FullName;
        string file = Path.Combine(_folder, "stories", "file");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, new byte[20 << 20]);
        _server = new ContentServer(_folder, port: 0);
        _listener = new HttpListener { Prefixes = { "http://127.0.0.1:28471/" } };
        _listener.Start();
        // Answers one request at a time with the file, whatever path is asked for. The loop has no
        // exit of its own: Abort in CleanUp makes the waiting GetContextAsync fail, which ends it.
        Task.Run(async () =>
        {
            while (true)
            {
                HttpListenerContext request = await _listener.GetContextAsync();
                await using FileStream stream = File.OpenRead(file);
                request.Response.ContentLength64 = stream.Length;
                await stream.CopyToAsync(request.Response.OutputStream, _buffer.Length);
                request.Response.Close();
            }
        });
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        // Both servers stop before the folder goes, since they read from it.
        _server.Dispose();
        _listener.Abort();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark(Baseline = true)]
    public Task<long> HttpListener() => Download("http://127.0.0.1:28471/file");

    [Benchmark]
    public Task<long> ContentServer() => Download($"{_server.Addresses["assets"]}/file");

    private async Task<long> Download(string address)
    {
        await using Stream stream = await _client.GetStreamAsync(address);
        // Counts the bytes and lets each read overwrite the last. A total other than 20,971,520
        // throws, so a broken download can't pass for a fast one.
        long length = 0;
        while (await stream.ReadAsync(_buffer) is > 0 and int read) length += read;
        return length == 20 << 20 ? length : throw new InvalidOperationException($"{length} bytes came.");
    }
}
