namespace Harrowdeep.UI.Settings;

/// Hides the player's ship for those who show their screen to others, and brings back only what it hid.
sealed class OwnShipVeil
{
    readonly List<Renderer> hidden = [];

    /// Again and again: ships change their parts, and the player may get another ship.
    public void Cover(SceneObject? ship, bool isWanted)
    {
        if (!isWanted)
        {
            foreach (var part in hidden)
                if (part)
                    part.Enabled = true;
            hidden.Clear();
            return;
        }
        if (!ship)
            return;
        foreach (var part in ship.AllBelow<Renderer>(true))
        {
            if (!part.Enabled)
                continue;
            part.Enabled = false;
            hidden.Add(part);
        }
    }
}
