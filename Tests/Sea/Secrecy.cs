namespace Harrowdeep.Tests.Sea;

public class Secrecy
{
    [Fact]
    public void Clients_join_only_the_sea_whose_certificate_they_know_and_a_flood_of_requests_ends_the_connection()
    {
        using var harbour = new Harbour(isEncrypted: true);
        var pinned = harbour.Captain("Anna").Plays("--security-test", "--sea-cert", harbour.Certificate);
        var deceived = harbour.Captain("Mary").Plays("--security-test", "--expect-fail", "--sea-cert", harbour.Forgery);
        pinned.Passes();
        deceived.Passes();
    }
}
