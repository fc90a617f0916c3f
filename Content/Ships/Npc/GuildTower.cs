namespace Harrowdeep.Content;

/// The towers that guard guilds' islands; each is set on a stand of stone (`Landmarks.Stand`), so its foot is at 0.
/// From above their outlines tell them apart: a fort with four domes stands long, a spire in a star of guns hits hard,
/// and a drum under one broad roof does some of both.
sealed partial class GuildTower
{
    const float DrumsAt = 0.94f,
        DrumReach = 2.1f;

    /// Width is its wall's reach, roof and trim its colours. Guns stand in rings, each at a share of its height.
    public sealed record Kind(
        float Width,
        float Height,
        uint Wall,
        uint Roof,
        uint Trim,
        int Guns,
        float[] Rings,
        float Barrel,
        Action<GuildTower> Crown
    )
    {
        /// How far the wall reaches out in a direction: 1 for a drum, more at the corners of a fort.
        public float Corners { get; init; }

        /// Where its guns leave the wall; long ones stand on a ring outside it.
        public IEnumerable<(float Turn, float Radius, float Y)> Ports =>
            from share in Rings
            from gun in Enumerable.Range(0, Guns)
            let turn = gun * MathF.Tau / Guns
            select (turn, HasLongGuns ? 4.2f : Reach(turn) * 0.97f, Height * share);

        /// Half its breadth, with the drums at a fort's corners.
        public float Broad => Corners > 0 ? Width * DrumsAt + DrumReach : Width;

        public bool HasLongGuns => Barrel > 3;

        public float Reach(float turn) => Width * (1 + Corners * MathF.Pow(MathF.Abs(MathF.Sin(2 * turn)), 3.4f));
    }

    /// What shots have done: how much of the wall is gone all round and at its wounds, how black the rest is, how much lies at its foot.
    readonly record struct Look(
        string Name,
        float Lost,
        float Bitten,
        int Wounds,
        float Soot,
        int Rubble,
        (string Hearth, float Turn, float Away, float Height)[] Fires
    );

    // csharpier-ignore
    public static readonly Kind
        Defensive = new(5, 7.5f, 0xc2b79f, 0x1f62b8, 0xf2ead6, 4, [0.55f], 1.5f, static tower => tower.Fort()) { Corners = 0.3f },
        Offensive = new(3.9f, 14, 0x8d8078, 0xc4241e, 0x2a2426, 10, [0.64f], 3.4f, static tower => tower.Spire()),
        Normal    = new(5.3f, 10, 0xcabb9c, 0xe09a1e, 0xf6ecd2, 8, [0.34f, 0.66f], 1.9f, static tower => tower.Drum());

    // csharpier-ignore
    static readonly Look[] looks =
    [
        //   name     lost   bitten wounds soot  rubble fires: kind, turn, share of the width, share of the height
        new("HP100",  0,     0,     0,     0,    0,     []),
        new("HP75",   0,     0.30f, 1,     0.3f, 7,     [("smoulder", 3.3f, 0.7f, 0.75f)]),
        new("HP50",   0.12f, 0.46f, 2,     0.6f, 16,    [("fire", 3.3f, 0.5f, 0.55f)]),
        new("HP25",   0.08f, 0.64f, 3,     0.9f, 30,    [("blaze", 0, 0, 0.22f)]),
    ];

    static readonly (float From, float Fineness)[] levels = [(0, 1), (75, 0.65f), (185, 0.4f)];

    /// Its four looks, of which one is shown at a time, the works round it while it is built, the pieces in which it falls, and an unseen body on which reach is measured:
    /// that one stays as it is whatever the tower looks like.
    public static Model Pack(Kind kind)
    {
        var body = new MeshMaker();
        body.Box(new(0, kind.Height / 2, 0), new(kind.Broad, kind.Height / 2, kind.Broad), default);
        List<Model.Node> nodes = [new("Tower_Hull") { Levels = [(0, body.Finish("Tower hull"))], CastsShadows = false }];
        foreach (var look in looks)
        {
            var stage = nodes.Count;
            nodes.Add(new(look.Name) { IsHidden = look.Wounds > 0 });
            // Called so, it is no deck to aim at: shots go for the body, and not for the tip of a spire.
            nodes.Add(
                new("Walls and flags", stage)
                {
                    Materials = ["Harrowdeep/Ship"],
                    ShadowFall = 2,
                    Levels = [.. levels.Select(level => (level.From, new GuildTower(kind, look, level.Fineness).Build()))],
                }
            );
            foreach (var (hearth, turn, away, height) in look.Fires)
                nodes.Add(IslandPacker.Hearth(stage, hearth, Round(turn, away * kind.Width, height * kind.Height)));
        }
        foreach (var (turn, radius, y) in kind.Ports)
            nodes.Add(new("Shoot Point") { Position = Round(turn, radius + kind.Barrel, y) });
        AddFall(nodes, kind);
        nodes.Add(
            new("Works")
            {
                Materials = ["Harrowdeep/Ship"],
                ShadowFall = 2,
                IsHidden = true,
                Levels = [(0, Works(kind))],
            }
        );
        return new Model([.. nodes]);
    }

    static Vector3 Round(float turn, float radius, float y) => new(MathF.Sin(turn) * radius, y, MathF.Cos(turn) * radius);
}
