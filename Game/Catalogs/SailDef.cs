namespace Harrowdeep.Catalogs;

/// One type of sail.
public sealed class SailDef
{
    public string Id = "";
    public string Name = "";
    public string Icon = "";
    public string Description = "";
    public Currency Currency;
    public long Price;
    public int Speed; // points of one hoisted sail
}
