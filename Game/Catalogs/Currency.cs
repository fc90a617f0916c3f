namespace Harrowdeep.Catalogs;

/// What a price is paid in. Event goods have no price: they are won.
public enum Currency
{
    Gold,
    Pearls,
    Event,
}
