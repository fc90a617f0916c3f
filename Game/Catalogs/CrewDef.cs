namespace Harrowdeep.Catalogs;

/// One level of one crew member, as the crew catalogue tells it.
public sealed class CrewDef
{
    public string id = "";
    public string key = ""; // the crew member; every level of one has the same
    public string name = "";
    public string category = "";
    public string description = "";
    public string duration = "";
    public string exclusive = ""; // of one group, only one may be aboard
    public string reference = ""; // kept for the catalogue's authors
    public int level;
    public int daysPerUnit;
    public int maxStackDays; // how far ahead a contract may reach; 0: without end
    public int slotCost = 1; // berths taken while aboard
    public long priceGold;
    public long pricePearls;
    public bool available; // neither for hire nor serving otherwise
    public CrewEffect[] effects = [];

    public bool Timed => duration == "timed";
}
