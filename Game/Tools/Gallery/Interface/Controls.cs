namespace Harrowdeep.Tools;

/// Every control in every state.
[Order(52)]
sealed class Controls() : InterfacePage(InterfacePages.Controls);
