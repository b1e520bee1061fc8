using Lyrra.Desktop;

return Host.Run(args);
