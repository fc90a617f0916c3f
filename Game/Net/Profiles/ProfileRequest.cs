namespace Harrowdeep.Net.Profiles;

/// The one request of the profile protocol. Every operation uses it and gives the general fields a meaning of its own.
public sealed class ProfileRequest
{
    public string op = "";
    public string user = "";
    public string pass = "";
    public string device = "";
    public string token = "";
    public bool remember;
    public string rememberToken = "";
    public string secret = "";
    public string server = ""; // the sending sea server's map
    public string uid = "";
    public bool release;
    public ProfileData? profile; // without a uid: none
    public List<LedgerEntry> ledger = [];
    public int port;
    public int players;
    public int cap;
    public string snapshot = "";
    public List<OpsCommand> results = [];
    public string instance = ""; // the sending process, unique to its run
    public string claim = ""; // of what one server of a realm runs, as the hub names it: refused while another process has it
    public string realm = ""; // or the key of a world document
    public string eventId = "";
    public string state = "";
    public string line = "";
    public string hallCategory = "";
    public string hallPeriod = "";
    public int hallPage;
    public string by = "";
    public string reason = "";
    public long minutes;
    public long amount;
    public string item = "";
    public int limit;
    public bool late; // a save from before the sea server's last start
    public string order = ""; // names an enlisting or an order that moves a guild's money: however often it comes, it counts once
    public long number; // of a save: rises with each one of its sender's run, and stays when it is sent again; "release" ends what "verify" began up to it
    public List<ProfileRequest> together = []; // the save of one other captain, which counts only with this one

    /// What an order moves. On the wire it borrows older fields.
    internal int Gold
    {
        get => port;
        set => port = value;
    }
    internal int Pearls
    {
        get => hallPage;
        set => hallPage = value;
    }

    /// The sender's address, as the service saw it.
    internal string From { get; set; } = "?";
}
