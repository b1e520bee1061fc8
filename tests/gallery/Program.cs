using System;
using System.Reflection;
using Lyrra.Desktop;

// Every page is a scene file of its own, to be copied from: --page texts opens pages/texts.json.
string[] arguments = [.. args];
int page = Array.IndexOf(arguments, "--page");
if (page >= 0 && page + 1 < arguments.Length) (arguments[page], arguments[page + 1]) = ("--scene", $"gallery/{arguments[page + 1]}");
else if (Array.IndexOf(arguments, "--scene") < 0) arguments = ["--scene", "gallery/contents", .. arguments];
return Host.Run(arguments, Assembly.GetExecutingAssembly());
