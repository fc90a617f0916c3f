namespace Harrowdeep.Net.Profiles;

/// The one reply of the profile protocol.
public sealed class ProfileResponse
{
    public bool ok;
    public string error = ""; // for the player to read
    public bool retry; // refused only for the moment
    public string token = "";
    public string rememberToken = "";
    public string uid = "";
    public string name = "";
    public ProfileData? profile; // without a uid: none
    public List<LiveServer> servers = [];
    public List<OpsCommand> commands = [];
    public string state = ""; // a document, or an answer as JSON
    public int pollMs;
    public int pirateRank;
    public List<string> awaited = []; // captains of the asking sea server who sign in at another one
    public long boarded; // the last login before this one that the captain's document knows

    /// The service never answered: this reply was made up on this side. It is not known whether the order was carried out.
    public bool IsUnanswered { get; init; }
}
