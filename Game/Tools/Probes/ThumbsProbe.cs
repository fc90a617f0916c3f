/*
 * Plays by touch: it pushes the stick and taps Stop and Attack on the mobile controls, and judges
 * them by what the ship and her battery do. Stop is measured by comparison, the way made after
 * letting go of the stick against the way made after a tap on Stop. Attack must begin with one tap
 * and end with the next. Without the touch layout or a foe the run ends early.
 */
using Harrowdeep.Combat;
using Harrowdeep.Npc;

namespace Harrowdeep.Tools.Probes;

/// With `--mobile`: two thumbs sail and fight, as they would on a phone.
public sealed class ThumbsProbe : DuelProbe
{
    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Seek(() => Nearest(IsHostile)));
        if (Scenes.Find("MobileControls") is not { } controls || Nearest(IsHostile) is not { } foe)
        {
            Finish(false, "no touch layout or no foe");
            yield break;
        }
        SailBeside(foe.Get<NpcIdentity>()!, 0.6f * Battery.RangeMeters);
        yield return Wait.ForReal(1.5);

        yield return Wait.For(Push(controls));
        var from = Ship.Position;
        yield return Wait.ForReal(4);
        var sailedOn = Vector3.Distance(from, Ship.Position);
        // The same push again, so that both distances start from a like speed.
        yield return Wait.For(Push(controls));
        from = Ship.Position;
        Tap(controls, "Stop");
        yield return Wait.ForReal(4);
        var afterStop = Vector3.Distance(from, Ship.Position);
        // Both are measured over four seconds: if she sails on for 30 metres, Stop must keep her
        // under 15. At least 20 are asked for, so a ship that hardly moved can't pass.
        Check(
            sailedOn > 20 && afterStop < sailedOn / 2,
            $"after the stick is let go she sails on for {sailedOn:0} m, after Stop for {afterStop:0}"
        );

        // The runs with the stick have carried her off, so she is put back within 60 % of gun
        // range before the attack.
        SailBeside(foe.Get<NpcIdentity>()!, 0.6f * Battery.RangeMeters);
        yield return Wait.ForReal(1);
        Tap(controls, "Attack");
        yield return Wait.For(Snap("02_attack", 1));
        // Kept before the second tap, which is to switch it off again.
        var attacks = Battery.AutoAttack;
        Tap(controls, "Attack");
        yield return Wait.For(Snap("03_attack_ended", 0.6));
        Check(attacks && !Battery.AutoAttack, $"attacks after a tap {attacks}, after the second {Battery.AutoAttack}");
        Finish();
    }

    /// The stick ahead, for a second.
    IEnumerator<Wait> Push(SceneObject controls)
    {
        var stick = Hand.Middle(controls.FindBelow("StickBase")!);
        // Ahead is towards smaller y. The 90 are canvas units, so at a scale factor of 2 the thumb
        // moves 180 pixels.
        var pushed = stick - new Vector2(0, 90 * controls.Rect!.NearestCanvas!.ScaleFactor);
        Hand.Feel(InputKind.PointerDown, stick);
        yield return Wait.NextFrame;
        Hand.Feel(InputKind.PointerMove, pushed);
        // The thumb stays down during the snapshot's pause, and that is what sails the ship for a
        // second.
        yield return Wait.For(Snap("01_stick_held", 1));
        Hand.Feel(InputKind.PointerUp, pushed);
        yield return Wait.NextFrame;
    }

    static void Tap(SceneObject controls, string button) => Hand.Tap(controls.FindBelow(button)!);
}
