using System.Runtime.CompilerServices;

namespace Harrowdeep.Tests;

/// The game's module makes its shared kinds known when it is loaded. Tests of other folders run beside those of the network: it must
/// not happen in the middle of one.
static class GameModule
{
    [ModuleInitializer]
    internal static void Load() => RuntimeHelpers.RunModuleConstructor(typeof(GameRes).Module.ModuleHandle);
}
