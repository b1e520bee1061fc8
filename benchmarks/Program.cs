/*
 * Hands the arguments after "play" to PlayCommand and gives all others to BenchmarkDotNet.
 */
using System.Reflection;
using BenchmarkDotNet.Running;
using Lyrra.Benchmarks.Play;

if (args is ["play", .. var rest]) return PlayCommand.Run(rest);
BenchmarkSwitcher.FromAssembly(Assembly.GetExecutingAssembly()).Run(args);
return 0;
