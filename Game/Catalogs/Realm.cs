namespace Harrowdeep.Catalogs;

/// One game world a client can choose.
public sealed class Realm
{
    public string id = "";
    public string name = "";
    public string region = "";
    public string host = "127.0.0.1";
    public int portOffset;
    public string description = "";
    public int profileTlsPort;
    public string profileCertSha256 = "";
    public string seaCertPem = "";
    public string seaCommonName = "";
    public bool dev; // hidden from ordinary players

    /// The same realm on another machine.
    public Realm On(string otherHost)
    {
        var copy = (Realm)MemberwiseClone();
        copy.host = otherHost;
        return copy;
    }
}

public sealed class RealmList
{
    public Realm[] realms = [];
}
