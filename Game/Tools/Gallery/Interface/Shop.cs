namespace Harrowdeep.Tools;

/// The largest window that the game has to show.
[Order(51)]
sealed class Shop() : InterfacePage(InterfacePages.Shop);
