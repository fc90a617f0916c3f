/*
 * Turns touches, the mouse and two key bindings into orders for the ship's motor, targeting and
 * battery. Touches go first in a frame, and the mouse is read only when there are none. A press
 * runs through Begin, Hold and Release, which share pressedSea, isHolding and pressedAt, while
 * Click gives a single order to a ship or a point on the sea.
 */
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World;

namespace Harrowdeep.Ships;

/// The player's pointer on the sea: a click sails there, holding steers, letting go stops.
public sealed class ShipClickControl : Component
{
    const float HoldAfter = 0.4f,
        HoldEvery = 0.15f,
        SteerAhead = 60,
        NearestSteer = 1;
    const float TapPixels = 30,
        TapSeconds = 0.4f;
    const float DoubleClick = 0.35f,
        FollowShare = 0.85f; // seconds; of the guns' range
    const float PickHeight = 3,
        PickRadius = 9; // metres round a point over the deck

    SailMarker marker = null!;
    ShipMotor motor = null!;
    ShipTargeting targeting = null!;
    ShipCannonBattery? battery;
    ShipHullHealth? lastClicked;
    bool pressedSea,
        isHolding;
    double pressedAt,
        lastClickAt;
    float nextOrder;
    /// <summary>
    /// Id of the touch that went through Begin, or -1 when none may steer.
    /// </summary>
    int finger = -1;

    protected override void OnStart()
    {
        motor = Get<ShipMotor>()!;
        targeting = Object.GetOrAdd<ShipTargeting>();
        battery = Get<ShipCannonBattery>();
        marker = new SceneObject("SailMarker").Add<SailMarker>();
        marker.Motor = motor;
    }

    protected override void OnDestroy()
    {
        if (marker)
            marker.Object.Destroy();
    }

    protected override void OnUpdate()
    {
        if (KeyBindings.Pressed(Bind.CycleTarget))
            targeting.CycleHostile();
        if (KeyBindings.Pressed(Bind.StopShip))
            StopAll();
        // ShipAt and SeaAt need the main camera for their rays; the keys above work without it.
        if (!Camera.Main)
            return;
        if (FollowFinger())
            return;
        FollowMouse();
    }

    /// Answers whether the fingers have spoken for this frame.
    bool FollowFinger()
    {
        var touches = Input.Touches;
        if (touches.Length == 0)
            return false;
        var held = 0;
        foreach (ref readonly var one in touches)
            if (one.IsHeld)
                held++;
        ref readonly var first = ref touches[0];
        if (held == 1 && first.WasPressed)
        {
            // A press on the interface or on a ship is begun too, but with pressedSea false, so
            // Hold ignores it.
            Begin(!Interface.IsOver(first.Id) && !ShipAt(first.Position));
            finger = first.Id;
        }
        if (finger == first.Id && held >= 2)
        {
            // Two fingers pinch: no more steering.
            if (isHolding)
                motor.Stop();
            // Clears the finger as well, so the one left after a pinch cannot steer until it is
            // pressed anew.
            Forget();
            return true;
        }
        if (finger == first.Id && first.IsHeld)
            Hold(first.Position);
        if (!first.WasReleased)
            return true;
        // Read before Release clears it: a press that has steered must not also count as a tap.
        var wasHolding = isHolding;
        if (finger == first.Id)
            Release();
        var isTap = Vector2.Distance(first.Position, first.Start) < TapPixels && Clock.Unscaled - first.StartedAt < TapSeconds;
        if (!wasHolding && isTap && !Interface.IsOver(first.Id))
            Click(first.Position);
        return true;
    }

    void FollowMouse()
    {
        var isOverSea = !Interface.IsOver();
        // A double click may come within one frame.
        foreach (ref readonly var happened in Input.Events)
            if (isOverSea && happened is { Kind: InputKind.PointerDown, Pointer: InputEvent.Mouse, Button: InputEvent.LeftButton })
            {
                // The mouse clicks as it goes down, a touch only when it is let go. A long mouse
                // press therefore sails to the point first and turns into steering after 0.4
                // seconds.
                Begin(!ShipAt(happened.Position));
                Click(happened.Position);
            }
        if (Input.IsMouseHeld(InputEvent.LeftButton))
            Hold(Input.MousePosition);
        else if (Input.WasMouseReleased(InputEvent.LeftButton))
            Release();
        if (isOverSea && Input.WasMousePressed(InputEvent.RightButton))
            StopAll();
    }

    void Begin(bool onSea) => (pressedSea, isHolding, pressedAt) = (onSea, false, Clock.Unscaled);

    void Click(Vector2 pixel)
    {
        if (ShipAt(pixel) is { } ship)
        {
            targeting.SetManual(ship);
            if (IsSecondClick(ship))
                AttackAndFollow(ship);
            marker.Ripple(ship.Position, isAttack: true);
        }
        else if (SeaAt(pixel) is { } point)
        {
            motor.SailTo(point);
            marker.Ripple(point);
        }
    }

    /// <summary>
    /// Also records the click, so it has to run for each click on a ship, even with the setting
    /// off. Clicks on one ship at 0, 0.3 and 0.6 seconds make both the second and the third count.
    /// </summary>
    bool IsSecondClick(ShipHullHealth ship)
    {
        var isSecond = GameSettings.DoubleClickAttack && ship == lastClicked && Clock.Unscaled - lastClickAt < DoubleClick;
        lastClicked = ship;
        lastClickAt = Clock.Unscaled;
        return isSecond;
    }

    void AttackAndFollow(ShipHullHealth ship)
    {
        if (!battery)
            return;
        // A fellow captain is followed, but whoever was chosen before him is not fired at for that.
        if (targeting.Selected == ship)
            battery.AutoAttack = true;
        // With guns that reach 100 metres the distance passed on is 85, which leaves some slack
        // before the target is out of range.
        if (ship.IsSpawned)
            motor.Follow(ship.Net, FollowShare * battery.RangeMeters);
    }

    void StopAll()
    {
        motor.Stop();
        if (battery)
            battery.AutoAttack = false;
    }

    void Hold(Vector2 pixel)
    {
        // The wait applies only until steering has begun; from then on isHolding lets each frame
        // through.
        if (!pressedSea || !isHolding && Clock.Unscaled - pressedAt < HoldAfter)
            return;
        isHolding = true;
        nextOrder -= Clock.UnscaledDelta;
        if (nextOrder > 0)
            return;
        // Limits orders to one in 0.15 seconds, though Hold runs every frame.
        nextOrder = HoldEvery;
        if (SeaAt(pixel) is not { } point)
            return;
        var way = (point - Position) with { Y = 0 };
        var far = way.Length();
        // So near the ship the pointer gives no steady direction, and a length of zero would break
        // the division below.
        if (far < NearestSteer)
            return;
        // A pointer 20 metres off orders a place 60 metres away on the same bearing, so the ship
        // does not arrive between two orders. One 100 metres off is taken as it is.
        motor.SailTo(Position + way / far * Math.Max(far, SteerAhead));
        marker.RippleSometimes(point);
    }

    /// <summary>
    /// Only steering ends in a stop. After a short click isHolding is still false, and the ordered
    /// course stands.
    /// </summary>
    void Release()
    {
        if (isHolding)
            motor.Stop();
        Forget();
    }

    void Forget() => (pressedSea, isHolding, finger) = (false, false, -1);

    /// The visible ship that lies nearest to the line of sight.
    ShipHullHealth? ShipAt(Vector2 pixel)
    {
        var (from, along) = Camera.Main!.Ray(pixel);
        var (best, distance) = ((ShipHullHealth?)null, PickRadius);
        foreach (var ship in Live.All<ShipHullHealth>())
        {
            if (ship.Object == Object || ship.IsSunk || !FogOfWar.CanSee(ship))
                continue;
            // With a direction of length 1, the cross product's length is the distance from the
            // line of sight. As the best distance starts at PickRadius, ships 9 metres or more
            // away are never picked.
            var far = Vector3.Cross(ship.Position + new Vector3(0, PickHeight, 0) - from, along).Length();
            if (far < distance)
                (best, distance) = (ship, far);
        }
        return best;
    }

    static Vector3? SeaAt(Vector2 pixel)
    {
        var (from, along) = Camera.Main!.Ray(pixel);
        // Meets the plane at height 0: from 50 up, with a slope of -0.5, that is 100 along the
        // ray. A level ray gives no finite number and one that climbs from above the water a
        // negative one, so both answer null.
        var far = -from.Y / along.Y;
        return float.IsFinite(far) && far > 0 ? from + along * far : null;
    }
}
