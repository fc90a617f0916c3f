namespace Harrowdeep.Combat;

/// What a hit took from a ship, as this player sees it. It may have hit his own, and shows the item of his that had a part in it.
public readonly record struct SeenBlow(Vector3 At, float Dealt, SceneObject? Ship, bool IsTaken, string? Icon, Vector3? From);
