namespace Harrowdeep.Benchmarks;

/// 400 ships under way; every client owns one and sees 40. All rock in the waves, fight now and then, and earn gold.
sealed class BenchSea
{
    const int Ships = 400,
        InSight = 40;

    readonly List<BenchShip> ships = [];
    readonly Dice dice = new(1);

    public BenchSea()
    {
        BenchShip.Register();
        for (var i = 0; i < Ships; i++)
        {
            var ship = NetTemplates.Create(BenchShip.Template, new Vector3(i % 20 * 60, 0, i / 20 * 60)).Get<BenchShip>()!;
            var place = (ulong)i;
            ship.Net.VisibleTo = (client, _) => (place + Ships - client * 6 % Ships) % Ships < InSight;
            ship.Net.Spawn((ulong)(i % 6 == 0 ? i / 6 : 0));
            ships.Add(ship);
        }
    }

    public void Sail()
    {
        var time = (float)Clock.Time;
        for (var i = 0; i < ships.Count; i++)
        {
            var ship = ships[i];
            var (course, speed) = (time * 0.05f + i, 6 + i % 5);
            var place = ship.Position + new Vector3(MathF.Sin(course), 0, MathF.Cos(course)) * speed * Clock.Delta;
            ship.Position = place with { Y = MathF.Sin(time + i) * 0.4f };
            ship.Rotation = Quaternion.CreateFromYawPitchRoll(course, MathF.Sin(time * 1.3f + i) * 0.1f, MathF.Sin(time * 0.9f + i) * 0.1f);
            // A broadside every eight seconds, a little later its damage to another ship, gold for its owner.
            if (!dice.Chance(Clock.Delta / 8))
                continue;
            var target = ships[(i + 1) % ships.Count];
            target.Hull = 500 + dice.Range(0, 500);
            ship.Gold += 10;
            ship.WrittenAt = BenchShip.Now;
            ship.Speed = speed + dice.Range(0f, 1f);
            ship.VolleyClientRpc(target.Net.Id, 120, 20, 12, 1, 3, "round");
        }
    }
}
