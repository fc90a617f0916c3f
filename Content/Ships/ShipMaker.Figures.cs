namespace Harrowdeep.Content;

/// What stands before the bow. Large and plain: it is read from above, a ship's length away.
sealed partial class ShipMaker
{
    Skin Carved => new(ship.Carving ?? ship.Trim, Gloss: 0.7f);
    static Skin Bone => new(0xdcd6bd, Gloss: 0.3f);

    void CarveFigure(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        var carved = Carved;
        switch (ship.Figurehead)
        {
            case Figurehead.Eagle:
                Ball(By(0, 0.2f, 0.1f), 0.5f, 0.6f, 0.95f, carved);
                Ball(By(0, 1.1f, 0.9f), 0.42f, 0.7f, 0.5f, carved);
                Ball(By(0, 1.9f, 1.2f), 0.36f, 0.42f, 0.5f, carved);
                Wings(By(0, 0.6f, 0.4f), 2.6f, carved);
                break;
            case Figurehead.Angel:
                made.Bar(By(0, -0.6f, 0), By(0, 1.6f, 0.9f), 0.7f * scale, 0.35f * scale, 7, new Skin(0xf4efe0, Gloss: 0.4f));
                Ball(By(0, 2.1f, 1), 0.38f, 0.42f, 0.38f, new Skin(0xf4efe0, Gloss: 0.4f));
                Wings(By(0, 1, 0.4f), 3.4f, carved);
                break;
            case Figurehead.Serpent:
                made.Tube(q => By(0, MathF.Sin(q * 3) * 1.4f, 0.2f + q * 1.8f), q => 0.5f * scale * (1 - q * 0.5f), 6, 7, carved);
                Ball(By(0, 0.5f, 2.2f), 0.4f, 0.4f, 0.75f, carved);
                break;
            case Figurehead.Skull: Skull(By(0, 0.3f, 0.4f), 2.1f, 1); break;
            case Figurehead.Dragon: DragonHead(at); break;
            case Figurehead.Lion: LionHead(By(0, 0.9f, 0.2f)); break;
            case Figurehead.Horse:
                made.Tube(q => By(0, q * 2.2f - 0.2f, 0.1f + MathF.Sin(q * 2.6f) * 0.7f), q => (0.62f - 0.2f * q) * scale, 5, 7, carved);
                made.Bar(By(0, 2.2f, 0.5f), By(0, 1.5f, 2), 0.46f * scale, 0.28f * scale, 7, carved);
                made.Bar(By(0, 2.4f, 1), By(0, 4.1f, 2.4f), 0.16f * scale, 0.02f, 5, new Skin(0xf6f0dc, Gloss: 0.5f));
                break;
            case Figurehead.Ram:
                Ball(By(0, 0.6f, 0.6f), 0.8f, 0.9f, 1, carved);
                foreach (var side in sides)
                    made.Tube(q => By(side * (0.7f + 0.7f * MathF.Sin(q * 3.6f)), 0.9f + MathF.Cos(q * 5) * 0.7f, 0.6f - MathF.Sin(q * 5) * 0.8f), q => (0.42f - 0.32f * q) * scale, 8, 6, Bone);
                break;
            case Figurehead.Sun:
                made.Bar(By(0, 0.9f, 0.5f), By(0, 1, 0.9f), 1.1f * scale, 1.1f * scale, 14, carved);
                for (var i = 0; i < 12; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
                    made.Bar(By(sin * 1.1f, 0.95f + cos * 1.1f, 0.7f), By(sin * 2, 0.95f + cos * 2, 0.8f), 0.3f * scale, 0.03f, 4, carved);
                }
                break;
            case Figurehead.Sword:
                var steel = new Skin(0xdfe6ea, Gloss: 0.75f);
                made.Sheet(4, 4, (u, v) => By((2 * u - 1) * 0.85f * (1 - MathF.Pow(v, 4)), 0.75f + 0.18f * (1 - MathF.Abs(2 * u - 1)) + v * 0.9f, -1.4f + v * 7), steel);
                made.Bar(By(-2.4f, 0.7f, -1.6f), By(2.4f, 0.7f, -1.6f), 0.34f * scale, 0.34f * scale, 6, carved);
                made.Bar(By(0, 0.6f, -3.4f), By(0, 0.7f, -1.4f), 0.3f * scale, 0.3f * scale, 6, new Skin(ship.Flag));
                break;
            case Figurehead.Scythe: ScytheBlades(at); break;
            case Figurehead.Pumpkin: Pumpkin(By(0, 1, 0.4f), 2.7f, 1); break;
            case Figurehead.Cup: Cup(By(0, -0.4f, 0.2f), 2); break;
            case Figurehead.Ice:
                for (var i = 0; i < 9; i++)
                    Crystal(By((i % 3 - 1) * 0.8f, 0.1f + i / 3 * 0.5f, -2), new Vector3((i % 3 - 1) * 0.42f, 0.1f + i / 3 * 0.32f, 1), (i == 4 ? 8 : 4.2f) + 2 * Noise.Chance(i, 71), i);
                break;
        }

        void Wings(Vector3 root, float span, Skin skin)
        {
            foreach (var side in sides)
                made.Sheet(6, 3, (u, v) => root + new Vector3(side * (0.3f + span * u), span * 0.5f * u - v * 1.1f * (1 - u * 0.6f), -u * span * 0.7f - v * 0.7f) * scale, skin);
        }
    }

    void Ball(Vector3 at, float x, float y, float z, Skin skin) => made.Blob(at, new Vector3(x, y, z) * scale, 9, 7, _ => skin);

    /// Faces ahead (1) or astern (-1).
    void Skull(Vector3 at, float size, int facing)
    {
        var unit = size * scale;
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z * facing) * unit;
        var (dark, ahead) = (new Skin(0x17110f), new Vector3(0, 0, facing) * unit);
        made.Blob(By(0, 0.55f, -0.12f), new Vector3(0.8f, 0.78f, 0.92f) * unit, 12, 8, _ => Bone);
        made.Box(By(0, 0.02f, 0.45f), new Vector3(0.5f, 0.26f, 0.36f) * unit, Bone);
        made.Box(By(0, -0.42f, 0.40f), new Vector3(0.40f, 0.13f, 0.34f) * unit, Bone.Tinted(0.85f));
        foreach (var side in sides)
        {
            made.Bar(By(side * 0.33f, 0.42f, 0.5f), By(side * 0.34f, 0.42f, 0.78f), 0.25f * unit, 0.23f * unit, 8, dark);
            made.Bar(By(side * 0.34f, 0.42f, 0.72f), By(side * 0.34f, 0.42f, 0.82f), 0.14f * unit, 0.1f * unit, 6, Lamp(1));
        }
        if (ship.Detail == 0) return;
        made.Bar(By(0, 0.12f, 0.8f), By(0, 0.2f, 0.8f) + ahead * 0.04f, 0.11f * unit, 0.04f * unit, 3, dark);
        for (var tooth = -2; tooth <= 2; tooth++) made.Box(By(tooth * 0.17f, -0.25f, 0.79f), new Vector3(0.06f, 0.1f, 0.04f) * unit, Bone.Tinted(1.1f));
    }

    void LionHead(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        var (face, mane) = (Carved, Carved.Tinted(0.68f));
        for (var i = 0; i < 11; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 11);
            made.Bar(By(sin * 0.5f, cos * 0.5f, 0.3f), By(sin * 1.55f, cos * 1.5f, -0.7f), 0.5f * scale, 0.05f, 5, mane, hasEnds: false);
        }
        Ball(By(0, 0, 0.4f), 0.95f, 0.95f, 0.8f, face);
        made.Bar(By(0, -0.2f, 0.8f), By(0, -0.3f, 1.7f), 0.5f * scale, 0.36f * scale, 8, face);
        Ball(By(0, -0.1f, 1.7f), 0.18f, 0.14f, 0.14f, new Skin(0x2a1a12));
        foreach (var side in sides)
        {
            Ball(By(side * 0.62f, 0.85f, 0.3f), 0.26f, 0.3f, 0.16f, face);
            Ball(By(side * 0.4f, 0.25f, 1.08f), 0.14f, 0.14f, 0.12f, new Skin(0x2a1a12));
        }
        made.Bar(By(0, -1.6f, -0.7f), By(0, -0.4f, 0), 0.8f * scale, 0.7f * scale, 7, mane);
    }

    /// A neck that rises from the stem, horns swept back, jaws open and eyes alight.
    void DragonHead(Vector3 at)
    {
        var scale = this.scale * 1.25f;
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        var (scales, belly) = (Carved, new Skin(ship.Trim, Gloss: 0.7f));
        made.Tube(q => By(0, -1.4f + q * 6.2f, -2.6f + MathF.Sin(q * 3.3f) * 2.4f), q => (1.35f - 0.55f * q) * scale, 9, 9, scales);
        for (var i = 1; i < 8; i++)
        {
            var q = i / 8f;
            var spine = By(0, -1.2f + q * 6.4f, -3.7f + MathF.Sin(q * 3.3f) * 2.4f + q * 0.4f);
            made.Bar(spine, spine + new Vector3(0, 0.9f, -1.3f) * scale, 0.32f * scale, 0.02f, 4, belly);
        }
        Ball(By(0, 5, -1.9f), 1.1f, 0.95f, 1.5f, scales);
        made.Bar(By(0, 5, -1.2f), By(0, 4.7f, 1.6f), 0.85f * scale, 0.5f * scale, 8, scales);
        made.Bar(By(0, 4.3f, -1.2f), By(0, 3.6f, 1.1f), 0.6f * scale, 0.3f * scale, 7, belly);
        foreach (var side in sides)
        {
            Ball(By(side * 0.72f, 5.45f, -0.9f), 0.28f, 0.3f, 0.42f, Lamp(1));
            made.Tube(q => By(side * (0.6f + q * 1.5f), 5.6f + q * 1.5f - q * q * 0.4f, -2.3f - q * 2.6f), q => (0.34f - 0.3f * q) * scale, 5, 5, belly);
            made.Tube(q => By(side * (0.5f + q * 1.8f), 4.6f + MathF.Sin(q * 5) * 0.5f, 1.4f - q * 1.4f), q => 0.12f * scale, 6, 4, belly);
        }
    }

    /// Two great scythes that lean apart: a hook from the side, a fork from above.
    void ScytheBlades(Vector3 at)
    {
        const float radius = 6.4f;
        var (steel, edge) = (new Skin(0x8fa3b0, Gloss: 0.6f), new Skin(0xe4f2f8, Gloss: 0.6f));
        foreach (var side in sides)
        {
            Vector3 Point(float u, float v)
            {
                var (sin, cos) = MathF.SinCos(u * 2.1f);
                var reach = radius - v * 2.3f * (1 - u * u);
                return at + new Vector3(side * (2.2f + 0.42f * reach * cos), 1.2f + reach * cos, reach * sin - 1.4f) * scale;
            }
            made.Sheet(ship.Detail > 0 ? 12 : 6, 3, Point, (_, v) => v < 0.4f ? edge : steel);
            made.Bar(at + new Vector3(side * 1.6f, -0.6f, -6) * scale, Point(0, 0.5f) + new Vector3(0, 0.5f, 0.1f) * scale, 0.34f * scale, 0.3f * scale, 6, wood);
        }
        Skull(at + new Vector3(0, 1.1f, -0.2f) * scale, 1.8f, 1);
    }

    void Pumpkin(Vector3 at, float size, int facing)
    {
        var (skin, radius) = (new Skin(0xe0701a, Gloss: 0.3f), size * scale);
        made.Sheet(ship.Detail switch { 2 => 24, 1 => 16, _ => 8 }, ship.Detail switch { 2 => 8, 1 => 6, _ => 4 }, (u, v) =>
        {
            var (turn, rise) = (u * MathF.Tau, v * MathF.PI);
            var rib = 1 - 0.12f * MathF.Abs(MathF.Sin(turn * 4));
            return at + new Vector3(MathF.Sin(rise) * MathF.Sin(turn) * rib, MathF.Cos(rise) * 0.82f, MathF.Sin(rise) * MathF.Cos(turn) * rib) * radius;
        }, (_, v) => skin.Tinted(0.75f + 0.35f * (1 - v)));
        made.Bar(at + new Vector3(0, 0.7f, 0) * radius, at + new Vector3(0.15f, 1.2f, 0.1f) * radius, 0.16f * radius, 0.1f * radius, 5, new Skin(0x4c6b2a));
        foreach (var side in sides) Ball(at + new Vector3(side * 0.38f, 0.2f, 0.84f * facing) * radius, size * 0.2f, size * 0.18f, size * 0.14f, Lamp(1));
        made.Box(at + new Vector3(0, -0.28f, 0.9f * facing) * radius, new Vector3(0.46f, 0.12f, 0.08f) * radius, Lamp(1));
    }

    void Cup(Vector3 at, float size)
    {
        Vector3 Up(float y) => at + new Vector3(0, y, 0) * (size * scale);
        var (cup, unit) = (new Skin(0xf0c04a, Gloss: 0.85f), size * scale);
        made.Bar(Up(0), Up(0.3f), 0.8f * unit, 0.6f * unit, 10, cup);
        made.Bar(Up(0.3f), Up(1), 0.22f * unit, 0.25f * unit, 8, cup);
        made.Bar(Up(1), Up(1.5f), 0.3f * unit, 1 * unit, 12, cup);
        made.Bar(Up(1.5f), Up(2.7f), 1 * unit, 1.15f * unit, 12, cup);
        foreach (var side in sides)
            made.Tube(q => Up(1.5f + q) + new Vector3(side * (1 + 0.7f * MathF.Sin(q * MathF.PI)), 0, 0) * unit, _ => 0.14f * unit, 6, 5, cup);
    }
}
