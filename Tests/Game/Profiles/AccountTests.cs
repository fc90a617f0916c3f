/*
 * Exercises accounts, sessions, remember tokens and guests of the profile office through a
 * Harbour, which runs an office on its own data folder. Tests send requests with Register, Login
 * and Ask, move the office's clock with Pass and restart it with Reopen, either in order or as
 * after a crash. Where it matters what was kept, they read or spoil the files below PathOf between
 * two such steps.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

/// <summary>
/// xUnit runs the tests of one collection one after another and makes a new instance for each test
/// case, so each row begins with an office that knows nobody, and the first captain gets number
/// 100001.
/// </summary>
[Collection("Engine")]
public sealed class AccountTests : IDisposable
{
    readonly Harbour harbour = new();

    /// <summary>
    /// Null means that the name is allowed: sixteen letters pass, seventeen don't. Blanks at the
    /// ends don't count, so " Jo " has two letters and is too short.
    /// </summary>
    [Theory]
    [InlineData("  ", "Every captain needs a name.")]
    [InlineData(" Jo ", "Captain names need at least 3 letters.")]
    [InlineData("Abcdefghijklmnop", null)]
    [InlineData("Abcdefghijklmnopq", "Keep it under 17 letters, the logbook is small.")]
    [InlineData("Anne-Bonny", "Letters, numbers and _ only.")]
    [InlineData("Jürgen", "Letters, numbers and _ only.")]
    public void Names_have_rules(string name, string? refusal) => Assert.Equal(refusal, LocalAccountStore.ValidateName(name));

    /// <summary>
    /// The longer rows fit one point each for six characters, ten characters, a capital and a
    /// digit: abcdefgh1J has all four. Short aB1 gets 1 although it has both a capital and a digit.
    /// </summary>
    [Theory]
    [InlineData("abc", 0)]
    [InlineData("aB1", 1)]
    [InlineData("abcdef", 1)]
    [InlineData("abcdefgH", 2)]
    [InlineData("abcdefg1H", 3)]
    [InlineData("abcdefghij", 2)]
    [InlineData("abcdefghiJ", 3)]
    [InlineData("abcdefgh1J", 4)]
    public void Passwords_are_rated(string password, int strength) => Assert.Equal(strength, LocalAccountStore.PasswordStrength(password));

    [Fact]
    public void A_captain_enlists_once_and_signs_in_in_any_spelling()
    {
        var anne = harbour.Register("Anne");
        Assert.Equal(("QV-100001", "Anne", 32), (anne.uid, anne.name, anne.token.Length));
        Assert.Equal("That name is already on the crew roll.", harbour.Register("ANNE").error);
        Assert.Equal("Passwords need at least 6 characters.", harbour.Register("Mary", "short").error);
        Assert.Equal("Wrong password.", harbour.Login("Anne", "white pearl").error);
        Assert.Equal("No captain by that name.", harbour.Login("Mary").error);
        // Login ignores case and blanks at the ends, as it leads to the same uid.
        Assert.Equal(anne.uid, harbour.Login(" anne ").uid);

        Assert.Equal(ProfileMigrations.Current, harbour.Stored(anne.uid).version);
        // One entry for one captain: the refused attempts above leave nothing in the ledger.
        Assert.Contains("\"create:QV-100001\"", Assert.Single(harbour.Ledger));
        // File names and contents are joined into one string, so the session token and the
        // password may stand in neither of them in readable form.
        var files = string.Concat(harbour.Files.Select(file => file + File.ReadAllText(file)));
        Assert.DoesNotContain(anne.token, files);
        Assert.DoesNotContain("black pearl", files);
    }

    [Fact]
    public void Eight_wrong_passwords_lock_a_name_for_a_minute_even_when_sent_side_by_side()
    {
        harbour.Register("Anne");
        var errors = new string[20];
        // Twenty guesses race each other. If the office counted a guess only after answering it,
        // more than eight would get through; exactly eight may hear that the password was wrong.
        Parallel.For(0, errors.Length, new() { MaxDegreeOfParallelism = 20 }, i => errors[i] = harbour.Login("Anne", "guess " + i).error);
        Assert.Equal(8, errors.Count(error => error == "Wrong password."));
        // After 59 seconds even the right password is refused. After 61 it is accepted, and a
        // wrong one that follows is merely wrong, not locked out.
        harbour.Pass(59);
        Assert.Equal("Too many attempts. Wait a minute and try again.", harbour.Login("Anne").error);
        harbour.Pass(2);
        Assert.True(harbour.Login("Anne").ok);
        Assert.Equal("Wrong password.", harbour.Login("Anne", "again").error);
    }

    [Fact]
    public void A_remember_token_works_once_and_on_its_own_device_only()
    {
        harbour.Register("Anne");
        // Signs in by password and asks for a remember token, which is bound to the device named
        // here.
        string Remember(string device = "the flagship") =>
            harbour
                .Ask(
                    new()
                    {
                        op = "login",
                        user = "Anne",
                        pass = "black pearl",
                        remember = true,
                        device = device,
                    }
                )
                .rememberToken;
        // Trades a remember token for a session; the reply brings the next remember token, so a
        // device always has to keep the latest one.
        ProfileResponse Resume(string token, string device = "the flagship") =>
            harbour.Ask(
                new()
                {
                    op = "resume",
                    rememberToken = token,
                    device = device,
                }
            );
        // Enlisting can hand out a remember token as well, without a login after it.
        var enlisted = harbour.Ask(
            new()
            {
                op = "register",
                user = "Bert",
                pass = "black pearl",
                remember = true,
                device = "the flagship",
            }
        );
        Assert.Equal("Bert", Resume(enlisted.rememberToken).name);

        var first = Remember();
        Assert.Equal(64, first.Length);
        // The first use consumes the token: the same one fails right afterwards, while the reply
        // holds its successor.
        var resumed = Resume(first);
        Assert.True(resumed.ok);
        Assert.Equal("Please sign in again.", Resume(first).error);

        // Shown on another device, the token fails and is used up as well, so its own device can't
        // resume with it afterwards either.
        Assert.Equal("Please sign in again.", Resume(resumed.rememberToken, "a stolen boat").error);
        Assert.Equal("Please sign in again.", Resume(resumed.rememberToken).error);

        var forgotten = Remember();
        Assert.True(harbour.Ask(new() { op = "forget", rememberToken = forgotten }).ok);
        Assert.False(Resume(forgotten).ok);

        var old = Remember();
        // 31 days in seconds, which is longer than an unused token lives.
        harbour.Pass(31 * 86400);
        Assert.False(Resume(old).ok);
        // A device name of three characters gets no remember token, just as it gets no guest
        // below.
        Assert.Equal("", Remember("abc"));
    }

    [Fact]
    public void A_guest_is_known_by_the_device_and_has_no_password()
    {
        ProfileResponse Guest(string device, string name = "") =>
            harbour.Ask(
                new()
                {
                    op = "guest",
                    device = device,
                    user = name,
                }
            );

        var first = Guest("tablet", "<color=red>\nBob|");
        // Signs that a name can't hold are dropped, which leaves colorredBob, and the guest's
        // number is appended.
        Assert.Equal("colorredBob-0001", first.name);
        var again = Guest("tablet");
        // The device decides who the guest is, so the uid stays the same, while each sign-in opens
        // a session with a new token.
        Assert.Equal(first.uid, again.uid);
        Assert.NotEqual(first.token, again.token);
        // Nothing is left of "<>", so the name falls back to Guest.
        Assert.Equal("Guest-0002", Guest("phone", "<>").name);
        Assert.Equal("Guest-0003", Guest("watch", " qv").name); // "qv-100001" is somebody
        Assert.Equal("bad device", Guest("abc").error);
        // An empty password doesn't open a guest's account; the answer is the one for a name that
        // nobody has.
        Assert.Equal("No captain by that name.", harbour.Login("Guest-0002", "").error);
    }

    [Fact]
    public void Two_requests_from_a_new_device_make_one_guest()
    {
        var uids = new string[8];
        // Eight requests race for a device that is not known yet. Looking it up and creating the
        // guest have to be one step, or two requests would both find nobody and create two.
        Parallel.For(0, uids.Length, new() { MaxDegreeOfParallelism = 8 }, i =>
            uids[i] = harbour.Ask(new() { op = "guest", device = "tablet" }).uid
        );
        Assert.Single(uids.Distinct());
    }

    [Fact]
    public void A_session_lives_twelve_idle_hours_three_days_and_through_a_restart()
    {
        const double Hour = 3600;
        var token = harbour.Register("Anne").token;
        bool Lives() => harbour.Ask(new() { op = "settings_load", token = token }).ok;

        // The session was opened before the crash, so it has to come back from the disk.
        harbour.Reopen(afterCrash: true);
        // Six steps of 11 hours stay below the idle limit of twelve, and 66 hours in all stay
        // below three days.
        for (var hour = 0; hour < 66; hour += 11)
        {
            harbour.Pass(11 * Hour);
            Assert.True(Lives(), $"dead after {hour + 11} hours of use");
        }
        // Only 7 hours idle, but 66 + 7 = 73 hours old, which is past the 72 of three days: use
        // doesn't prolong a session beyond that.
        harbour.Pass(7 * Hour);
        Assert.False(Lives());

        token = harbour.Login("Anne").token;
        // This one is young but was left alone for more than twelve hours, and a restart must not
        // revive it.
        harbour.Pass(12.1 * Hour);
        Assert.False(Lives());
        harbour.Reopen();
        Assert.False(Lives());
    }

    [Fact]
    public void A_machine_whose_clock_is_behind_still_opens_sessions()
    {
        // The argument sets where this office's clock begins; a session opened under that clock
        // has to be accepted at once.
        using var early = new Harbour("2026-06-01 12:00");
        Assert.True(early.Ask(new() { op = "settings_load", token = early.Register("Anne").token }).ok);
    }

    [Fact]
    public void Accounts_outlive_a_crash_and_numbers_are_never_given_twice()
    {
        harbour.Register("Anne");
        harbour.Register("Mary");
        // A crash in the middle of an append leaves half a line at the end of the journal. It must
        // not cost the whole lines before it.
        File.AppendAllText(harbour.PathOf("", "accounts.new.jsonl"), "{\"name\":\"Cut o");
        harbour.Reopen(afterCrash: true);
        Assert.Equal("QV-100002", harbour.Login("Mary").uid);
        Assert.Equal("QV-100003", harbour.Register("Jack").uid);

        // An orderly stop brings the journal's accounts into the index, in the order of enlisting,
        // and nextUid is one past the last number given.
        harbour.Office.Stop();
        var index = Json.Read<AccountIndex>(File.ReadAllText(harbour.PathOf("", "accounts.json")))!;
        Assert.Equal(["Anne", "Mary", "Jack"], index.accounts.Select(account => account.name));
        Assert.Equal(100004, index.nextUid);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("{\"nextUid\":1000")]
    public void Without_its_accounts_the_office_stays_closed_and_touches_nothing(string? accounts)
    {
        // Anne gets into the index by the orderly reopen below; those who enlist later are there
        // to show that a journal alone is not enough.
        var anne = harbour.Register("Anne").uid;
        harbour.Reopen();
        harbour.Register("Mary"); // is in the journal only, which does not make up for the rest
        harbour.Reopen(afterCrash: true);
        harbour.Register("Jack");
        var index = harbour.PathOf("", "accounts.json");
        // Null leaves the index missing; the other rows put an empty or a cut-off one in its
        // place.
        File.Delete(index);
        if (accounts != null)
            File.WriteAllText(index, accounts);
        // Names and contents are compared, so the failed start may not create, change or remove a
        // file.
        var before = Files();
        Assert.ThrowsAny<Exception>(() => harbour.Reopen(afterCrash: true));
        Assert.Equal(before, Files());
        Assert.Equal("Anne", harbour.Stored(anne).name);

        string[] Files() => [.. harbour.Files.Select(file => file + File.ReadAllText(file))];
    }

    /// On its first day all accounts are in the journal, and the index is empty.
    [Fact]
    public void A_copy_made_while_the_office_runs_opens_unless_it_has_no_account_at_all()
    {
        harbour.Register("Anne");
        var journal = harbour.PathOf("", "accounts.new.jsonl");
        // Taken before Mary enlists: the copy lacks her account, although her profile document is
        // there.
        var copied = File.ReadAllText(journal);
        harbour.Register("Mary"); // while the profiles are copied
        File.Delete(journal);
        // Documents without a single account would turn their captains into strangers, so opening
        // has to fail.
        Assert.Throws<InvalidDataException>(() => harbour.Reopen(afterCrash: true));

        File.WriteAllText(journal, copied);
        harbour.Reopen(afterCrash: true);
        // Mary's document without an account is reported but doesn't stop the office. Her name is
        // free again, her number isn't: the new Mary gets 100003.
        Assert.Contains("Captains without an account: 1, QV-100002", harbour.Said);
        Assert.True(harbour.Login("Anne").ok);
        Assert.Equal("QV-100003", harbour.Register("Mary").uid);
    }

    [Fact]
    public void Only_the_one_who_enlisted_may_repeat_it()
    {
        const string Taken = "That name is already on the crew roll.";
        // The order marks one attempt to enlist, so that a client which got no answer can send the
        // same request again.
        ProfileResponse Enlist(string order, string password = "black pearl") =>
            harbour.Ask(
                new()
                {
                    op = "register",
                    user = "Anne",
                    pass = password,
                    order = order,
                }
            );
        var anne = Enlist("her own");
        // The same order with the same password leads to the captain already made, not to a second
        // one.
        Assert.Equal((anne.uid, "Anne"), (Enlist("her own").uid, harbour.Login("Anne").name));
        // Another order, no order, and the right order with a wrong password are all answered as
        // if a stranger wanted the name.
        Assert.Equal([Taken, Taken, Taken], [Enlist("another").error, Enlist("").error, Enlist("her own", "white pearl").error]);
        harbour.Login("Anne"); // forgets the guess
        // Wrong passwords sent this way count like guesses at the login: after eight, even the
        // right words have to wait.
        for (var i = 0; i < 8; i++)
            Assert.Equal(Taken, Enlist("her own", "guess " + i).error);
        Assert.Equal("Too many attempts. Wait a minute and try again.", Enlist("her own").error);
    }

    [Fact]
    public void An_enlisting_that_was_cut_off_is_completed_by_the_same_words()
    {
        // A folder where the office wants to write a temporary file makes saving the profile fail,
        // after the account has already been noted.
        var blocked = Directory.CreateDirectory(harbour.PathOf("profiles", "spare-1.tmp"));
        Assert.Equal("server error", harbour.Register("Anne").error);
        blocked.Delete();
        harbour.Reopen(afterCrash: true);

        // The name is taken now, though its captain has no document yet. Wrong passwords can't
        // complete the enlisting, and eight of them lock the name.
        for (var i = 0; i < 8; i++)
            Assert.Equal("That name is already on the crew roll.", harbour.Register("Anne", "guess " + i).error);
        Assert.Equal("Too many attempts. Wait a minute and try again.", harbour.Register("Anne").error);
        harbour.Pass(61);
        // The right password completes it under the number given at first, in any spelling of the
        // name. After that the same words are refused like a stranger's.
        Assert.Equal("QV-100001", harbour.Register("anne").uid);
        Assert.Equal("That name is already on the crew roll.", harbour.Register("Anne").error);
        // The spelling of the first attempt is kept, and the ledger tells of one creation, not
        // two.
        Assert.Equal("Anne", harbour.Stored("QV-100001").name);
        Assert.Contains("\"create:QV-100001\"", Assert.Single(harbour.Ledger));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("\0\0\0\0", true)]
    [InlineData("{}", true)]
    [InlineData("{ \"uid\": \"QV-100001\", \"gold\": ", false)] // somebody may mend it
    public void A_captain_whose_document_is_empty_begins_anew(string document, bool isEmpty)
    {
        var anne = harbour.Register("Anne");
        var path = harbour.PathOf("profiles", anne.uid + ".json");
        File.WriteAllText(path, document);
        // A sea server's verify is the first way to the document, the captain's own login further
        // down the second; the document is spoiled again in between so that both are tried.
        var aboard = harbour.AskAsSeaServer(new() { op = "verify", token = anne.token });
        Assert.Equal((isEmpty, isEmpty ? "Anne" : ""), (aboard.ok, aboard.name));
        File.WriteAllText(path, document);
        Assert.True(harbour.Login("Anne").ok);
        // A document with something left in it must stay exactly as it is, even though the login
        // itself succeeds.
        Assert.Equal(isEmpty, File.ReadAllText(path) != document);
        // Both replacements set the old document aside, which makes two files; the row that is not
        // replaced leaves none.
        Assert.Equal(isEmpty ? 2 : 0, Directory.GetFiles(harbour.PathOf("profiles", ""), "*.unreadable").Length);
    }

    [Fact]
    public void On_a_full_disk_the_office_opens_reads_and_refuses_what_it_cannot_keep()
    {
        var anne = harbour.Register("Anne");
        harbour.IsDiskFull = true;
        harbour.Reopen(afterCrash: true);
        // Signing in and verifying still work, while saving and enlisting are refused rather than
        // confirmed and then lost.
        Assert.True(harbour.Login("Anne").ok);
        var aboard = harbour.AskAsSeaServer(new() { op = "verify", token = anne.token });
        Assert.Equal("Anne", aboard.name);
        Assert.Equal("server error", harbour.AskAsSeaServer(new() { op = "save", profile = aboard.profile }).error);
        Assert.Equal("server error", harbour.Register("Mary").error);
        harbour.IsDiskFull = false;
        harbour.Reopen();
        // The refused attempt used up no number, so Mary gets the one right after Anne's.
        Assert.Equal("QV-100002", harbour.Register("Mary").uid);
    }

    [Fact]
    public void A_name_that_nobody_can_have_is_not_remembered()
    {
        // The blank breaks the rules for names, so these nine tries are not counted. AnneBonny
        // could be a captain: there the ninth try is locked, although nobody has the name.
        for (var i = 0; i < 9; i++)
            Assert.Equal("No captain by that name.", harbour.Login("Anne Bonny").error);
        for (var i = 0; i < 8; i++)
            Assert.Equal("No captain by that name.", harbour.Login("AnneBonny").error);
        Assert.Equal("Too many attempts. Wait a minute and try again.", harbour.Login("AnneBonny").error);
    }

    [Fact]
    public void Only_the_owner_may_look_into_the_data()
    {
        // Windows has no Unix file modes, so there is nothing to check there.
        if (OperatingSystem.IsWindows())
            return;
        harbour.Register("Anne");
        File.SetUnixFileMode(harbour.Data, File.GetUnixFileMode(harbour.Data) | UnixFileMode.OtherRead); // as an operator makes it
        harbour.Reopen();
        harbour.Office.Stop();
        // The owner may do everything with the data folder and the folders in it, and nobody else
        // may do anything; the right given away above has to be gone after the restart.
        foreach (var folder in Directory.GetDirectories(harbour.Data).Append(harbour.Data))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(folder));
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(harbour.PathOf("", "accounts.json")));
    }

    public void Dispose() => harbour.Dispose();
}
