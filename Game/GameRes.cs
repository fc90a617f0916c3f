namespace Harrowdeep;

/// The game's shipped assets by path, from the bundle that the starter hands over; before that, the program's built-in ones.
public static class GameRes
{
    const string IndexKey = HotManifest.ResourceIndex;
    const string ShaderPrefix = "__shader/";

    static Bundle? _bundle;
    static string[] _keys = [];
    static SetTable _sets = new();
    static readonly Dictionary<string, Shader> _shaders = [];

    public static bool FromBundle => _bundle != null;

    public static void Use(Bundle? bundle)
    {
        _bundle = bundle;
        _keys = bundle?.Load<TextAsset>(IndexKey)?.Text.Split('\n') ?? [];
        _sets = Json.Read<SetTable>(bundle?.Load<TextAsset>(Key(SetTable.Resource))?.Text) ?? new SetTable();
        _shaders.Clear();
        // Headless processes paint nothing.
        foreach (var key in _keys)
            if (!App.Headless && key.StartsWith(ShaderPrefix, StringComparison.Ordinal) && bundle!.Load<Shader>(key) is { } shader)
                _shaders[shader.Name] = shader;
        Log.Info(
            $"GameRes: res bundle in use, {_keys.Length} assets, {_shaders.Count} shaders loaded ({string.Join(", ", _shaders.Keys)})"
        );
    }

    /// Null when there is none of that path and type; callers have their own fallback.
    public static T? Load<T>(string path)
        where T : class
    {
        if (_bundle == null)
            return BuiltIn.Load<T>(path);
        var key = Key(path);
        // Here it is found from source only: installed games have it in a set.
        if (_sets.Of(key) is { } set)
            Log.Error($"GameRes: {path} belongs to the set \"{set}\": ask GameContent for it");
        return _bundle.Load<T>(key);
    }

    /// For GameContent, whose sets may lack what is here.
    internal static T? Find<T>(string path)
        where T : class => _bundle == null ? BuiltIn.Load<T>(path) : _bundle.Load<T>(Key(path));

    /// Makes a large asset ready while frames go on; Load then costs nothing.
    public static Task Prepare(string path) => _bundle?.Prepare(Key(path)) ?? Task.CompletedTask;

    /// Everything of a type below a folder. A model's parts lie below the model's own path.
    public static T[] LoadAll<T>(string folder)
        where T : class
    {
        if (_bundle == null)
            return [.. BuiltIn.All<T>(folder)];
        var key = Key(folder);
        var prefix = key.Length == 0 ? "" : key + "/";
        return
        [
            .. _keys
                .Where(k =>
                    k.Length > 0
                    && k != IndexKey
                    && !k.StartsWith(ShaderPrefix, StringComparison.Ordinal)
                    && k.StartsWith(prefix, StringComparison.Ordinal)
                )
                .Select(_bundle.Load<T>)
                .OfType<T>(),
        ];
    }

    /// A shader by its own name; the engine's own are found too.
    public static Shader? FindShader(string name) => _shaders.GetValueOrDefault(name) ?? Shader.Find(name);

    /// The name under which the asset of a path is packed.
    public static string Key(string path) => Bundle.KeyOf(path);
}
