namespace Harrowdeep.Combat.Fx;

/// The materials that all effects share. Loaded once; without it there are no effects.
public sealed class FxLibrary
{
    const string Resource = "Fx/FxLibrary";

    /// How a material is written down.
    sealed class Row
    {
        // csharpier-ignore-start
        public string field = "", shader = "Harrowdeep/FxParticle", picture = "";
        public float glow;                  // 1 adds light and covers nothing
        public float softness = 1;          // metres over which it fades into solid things
        public float lit;                   // how much the sun shapes it
        // csharpier-ignore-end
    }

    sealed class Table
    {
        public List<Row> materials = [];
    }

    static readonly Property picture = "_MainTex",
        glow = "_Glow",
        softness = "_Softness",
        lit = "_Lit";
    static FxLibrary? loaded;
    static bool wasTried;

    public Material? smoke,
        fire,
        flash,
        sparks,
        glint,
        droplets,
        spray,
        foam,
        trail,
        debris,
        mist,
        flake,
        rain,
        ember,
        petal,
        ripple,
        shipWreck,
        sailDamage;

    public static FxLibrary? Load()
    {
        if (wasTried)
            return loaded;
        wasTried = true;
        if (!Json.TryRead<Table>(GameRes.Load<TextAsset>(Resource)?.Text, out var table))
            return null;
        loaded = new FxLibrary();
        foreach (var row in table!.materials)
            typeof(FxLibrary).GetField(row.field)?.SetValue(loaded, Make(row));
        return loaded;
    }

    /// Sends all pictures to the device.
    public void Prepare()
    {
        foreach (
            var material in (ReadOnlySpan<Material?>)
                [smoke, fire, flash, sparks, droplets, spray, foam, debris, mist, flake, ember, petal, ripple]
        )
            ParticleSystem.Prepare(material);
    }

    /// By the name that tables use.
    public Material? Named(string field) => typeof(FxLibrary).GetField(field)?.GetValue(this) as Material;

    static Material Make(Row row)
    {
        var material = new Material(row.shader, row.field);
        if (row.picture.Length > 0)
            material.Set(picture, GameRes.Load<Texture>(row.picture));
        material.Set(glow, row.glow);
        material.Set(softness, row.softness);
        material.Set(lit, row.lit);
        return material;
    }
}
