using System;
using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Says what happens, and in which frame.</summary>
internal sealed class DemoPrinter : ScriptBehaviour
{
    public void Print(string text) => Console.WriteLine($"{Time.Frame,4}  {text}");
}
