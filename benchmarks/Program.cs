using System;

Console.WriteLine("Lyrra");
