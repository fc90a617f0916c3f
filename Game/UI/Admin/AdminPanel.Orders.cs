namespace Harrowdeep.UI.Admin;

/// What the rows' buttons order. What can't be taken back takes a second press.
public sealed partial class AdminPanel
{
    const double SureWithin = 3;

    string? armed;
    double armedUntil;

    void Order(AdminOrder order)
    {
        if (!order.Asks || order.Command == armed && Clock.Unscaled <= armedUntil)
        {
            armed = null;
            Command(order.Command);
        }
        else
        {
            armed = order.Command;
            armedUntil = Clock.Unscaled + SureWithin;
        }
        List.ShowArmed(armed);
    }

    void Disarm()
    {
        if (armed == null || Clock.Unscaled <= armedUntil)
            return;
        armed = null;
        List.ShowArmed(armed);
    }
}
