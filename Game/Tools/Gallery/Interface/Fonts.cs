namespace Harrowdeep.Tools;

/// The typefaces with all letters of the game's languages.
[Order(53)]
sealed class Fonts() : InterfacePage(InterfacePages.Fonts);
