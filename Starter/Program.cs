using System.Text;
using Harrowdeep.Starter;

// Windows would write captains' Greek names as question marks.
if (OperatingSystem.IsWindows())
    Console.OutputEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);
if (!App.Headless)
    LogFile.Open(Path.Combine(Folders.Persistent, "client.log"));
return App.Run(() =>
{
    if (!App.Headless)
        StarterBoot.OpenWindow();
    new SceneObject("Starter").Add<StarterBoot>();
});
