namespace Harrowdeep.Balance;

/// The tuning values of the whole game. Read them at every use through GameBalanceManager.Settings: live tuning writes into them.
/// The declared order is the order in which the tuning command lists them.
public sealed class GameBalanceSettings
{
    // Player cannons. The first three change nothing, the cannon catalog decides; tools outside the game know them by name.
    public float playerCannonDamage = 18;
    public float playerCannonRange = 75;
    public float playerCannonCooldown = 1.4f;
    public float playerMuzzleHeight = 3.5f; // above the target, for numbers without a broadside effect
    public float playerProjectileSpeed = 55;

    // NPC combat
    public float npcAggroRange = 70;
    public float npcLeashRange = 120;
    public float npcFireRange = 65;
    public float npcDamage = 45;
    public float npcFireCooldown = 6;
    public float npcChaseSpeed = 5.5f;
    public float npcTurnSpeed = 40; // degrees a second
    public float npcProjectileSpeed = 45;
    public float npcCountMultiplier = 2.5f;
    public float npcHpMultiplier = 2;
    public float npcRewardMultiplier = 2.5f;
    public float npcDamageMultiplier = 15;

    // Hull and sight
    public float respawnHp = 1000;
    public float combatLockSeconds = 10;
    public float fogVisibleRange = 220;

    // Sea pickups
    public int glittersPerZone = 50;
    public float glitterRadius = 9;
    public float glitterRespawnMin = 300;
    public float glitterRespawnMax = 300;
    public long glitterGoldBase = 300;
    public long glitterGoldPerLevel = 60;
    public long glitterXpMin = 150;
    public float glitterXpShare = 0.015f; // of the way from this level to the next
    public int glitterPearlsMin = 2;
    public int glitterPearlsMax = 6;
    public float glitterHullShare = 0.06f;
    public int glitterAmmoMin = 100;
    public int glitterAmmoMax = 300;

    // Cannonballs. The trail's two colours change nothing: CannonProjectile has its own.
    public Colour cannonballColor = new(0.14f, 0.12f, 0.10f);
    public float cannonballScale = 0.9f;
    public Colour trailStartColor = new(0.55f, 0.55f, 0.55f, 0.55f);
    public Colour trailEndColor = new(0.70f, 0.75f, 0.80f, 0);
    public float trailTime = 0.28f;
    public float trailStartWidth = 0.22f;
    public float projectileArcFactor = 0.07f; // arc height as a share of the flight distance

    // Ocean
    public float waveHeight = 1.05f;
    public float waveFrequency = 0.062f;
    public float waveSpeed = 1.2f;
    public float waveSteepness = 0.58f;
    public float bumpScale = 0.92f;
    public float foamAmount = 0.3f;
    public float foamScale = 0.04f;
    public float glintStrength = 1.4f;
    public float smoothness = 0.74f;
    public float refraction = 0.03f;
    public float opacity = 0.86f;
    public float paintBand = 0.035f;
    public Colour deepColor = new(0.02f, 0.18f, 0.28f, 0.96f);
    public Colour shallowColor = new(0.12f, 0.48f, 0.52f, 0.80f);
    public Colour horizonColor = new(0.45f, 0.75f, 0.82f, 0.72f);
    public Vector4 bumpScroll = new(0.028f, 0.018f, -0.016f, 0.032f); // two layers of detail normals: x, y and z, w
    public int oceanMeshSegments = 200;
}
