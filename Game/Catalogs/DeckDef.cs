namespace Harrowdeep.Catalogs;

/// One kind of gun deck.
public sealed class DeckDef
{
    public string Id = "";
    public string Name = "";
    public string Icon = "";
    public string Description = "";
    public Currency Currency;
    public int Slots;
    public float Hp;
    public long[] Costs = []; // of the first, the second ... deck of this kind
}
