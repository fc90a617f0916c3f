/*
 * Turns the module file of the chosen release into running code. Run in the main part calls these
 * methods in a fixed order: metadata first, then LoadModule, HandOver of the resource bundle, and
 * InitMethods, whose list RunInits goes through once per load type. Scene builders are resolved by
 * name through Builder while scenes are registered. A StartException from here ends the try, and
 * Begin counts down to the next one.
 */
using System.Reflection;
using System.Runtime.Loader;

namespace Harrowdeep.Starter;

/// The game module: loading it, and its start-up methods.
public sealed partial class StarterBoot
{
    const string ModuleName = "Harrowdeep.Game";
    const BindingFlags AnyStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Run goes through these in array order, before scenes are registered. AfterFirstScene is left
    /// out because it waits for Scenes.Loaded.
    /// </summary>
    internal static readonly LoadType[] BeforeBoot =
    [
        LoadType.Registration,
        LoadType.AfterModulesLoaded,
        LoadType.BeforeSplashScreen,
        LoadType.BeforeFirstScene,
    ];

    /// Images that describe code compiled ahead of time.
    static void AddMetadata(List<string> names)
    {
        foreach (var name in names)
            if (ReadStreamingBytes("aot/" + name) is { } image && LoadMetadata(image) is var code and not 0)
                Log.Warning($"Starter: AOT metadata {name}: {code}");
    }

    /// This runtime compiles as it goes and needs no such image: always 0, "taken".
    static int LoadMetadata(byte[] _) => 0;

    static Assembly LoadModule(ReleaseInUse release)
    {
        var bytes = release.Bytes(HotManifest.Module) ?? throw new StartException("the game code is missing");
        // Set before loading, so a later try that finds another version sees the mismatch and
        // starts a new process.
        loaded = release.List.version;
        // A second try in this process reuses the assembly, since the default context refuses
        // another one of the same name.
        return AssemblyLoadContext.Default.Assemblies.FirstOrDefault(a => a.GetName().Name == ModuleName)
            ?? AssemblyLoadContext.Default.LoadFromStream(new MemoryStream(bytes));
    }

    static void HandOver(Assembly module, Bundle resources) =>
        module.GetType("Harrowdeep.GameRes")?.GetMethod("Use", BindingFlags.Static | BindingFlags.Public)?.Invoke(null, [resources]);

    internal static List<(LoadType Type, MethodInfo Method)> InitMethods(Assembly module)
    {
        var found = new List<(LoadType, MethodInfo)>();
        foreach (var type in TypesOf(module))
        {
            // Reading a type's methods or attributes can throw when something it refers to can't
            // be loaded; that costs this type its remaining methods, not the whole start.
            try
            {
                foreach (var method in type.GetMethods(AnyStatic))
                    if (method.GetCustomAttribute<StartUpAttribute>() is { } mark && method.GetParameters().Length == 0)
                        found.Add((mark.Type, method));
            }
            catch (Exception e)
            {
                Log.Info($"Starter: skipped {type} ({e.GetType().Name})");
            }
        }
        Log.Info($"Starter: {found.Count} game start-up methods");
        return found;
    }

    static IEnumerable<Type> TypesOf(Assembly module)
    {
        try
        {
            return module.GetTypes();
        }
        catch (ReflectionTypeLoadException e)
        {
            // Types holds null for each type that failed to load, and OfType drops those.
            return e.Types.OfType<Type>();
        }
    }

    internal static void RunInits(List<(LoadType Type, MethodInfo Method)> methods, LoadType type)
    {
        foreach (var (_, method) in methods.Where(m => m.Type == type))
        {
            try
            {
                method.Invoke(null, null);
            }
            catch (Exception e)
            {
                // Invoke wraps what the method threw, so the inner exception is logged, and the
                // next method still runs.
                var cause = (e as TargetInvocationException)?.InnerException ?? e;
                Log.Error($"Starter: {method.DeclaringType?.Name}.{method.Name} failed: {cause}");
            }
        }
    }

    static Action Builder(Assembly module, SceneRecord scene)
    {
        // "A.B.Make" splits at its last dot into type "A.B" and method "Make"; the empty parameter
        // list picks the overload without parameters. A name without a dot ends in the
        // StartException.
        var dot = scene.builder.LastIndexOf('.');
        var method = dot < 0 ? null : module.GetType(scene.builder[..dot])?.GetMethod(scene.builder[(dot + 1)..], AnyStatic, []);
        return method?.CreateDelegate<Action>() ?? throw new StartException($"nothing builds the scene {scene.path}: {scene.builder}");
    }
}
