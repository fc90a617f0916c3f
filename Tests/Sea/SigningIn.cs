/*
 * Plays the login screen in a fresh Waters, looks for six named pictures, then for the new captain
 * in the profile service's log.
 */
namespace Harrowdeep.Tests.Sea;

public class SigningIn
{
    [Fact]
    public void A_new_captain_enlists_on_the_login_screen()
    {
        using var waters = new Waters();
        waters
            .AtLogin("--login-capture")
            .Shows("login_signin", "login_register", "login_error", "login_credits", "login_success", "ship_select_after_login");
        waters.Profiles.Says("new captain Capt_");
    }
}
