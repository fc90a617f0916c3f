/*
 * Runs two clients at once against one encrypted sea: Anna knows its certificate, Mary holds a
 * forged one and is told to expect failure.
 */
namespace Harrowdeep.Tests.Sea;

public class Secrecy
{
    [Fact]
    public void Clients_join_only_the_sea_whose_certificate_they_know_and_a_flood_of_requests_ends_the_connection()
    {
        using var waters = new Waters(isEncrypted: true);
        var pinned = waters.Captain("Anna").Plays("--security-test", "--sea-cert", waters.Certificate);
        var deceived = waters.Captain("Mary").Plays("--security-test", "--expect-fail", "--sea-cert", waters.Forgery);
        pinned.Passes();
        deceived.Passes();
    }
}
