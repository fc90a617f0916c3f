using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Settings;

/// The settings that follow a captain from device to device. The profile service keeps a copy for each captain: it is fetched after
/// every sign-in, and sent anew a moment after the last of some changes.
public sealed class CloudSettings : Component
{
    const int TimeoutMs = 4000,
        LastTimeoutMs = 1500;
    const double AfterChange = 2,
        AfterReset = 1,
        AfterLoad = 0.5,
        BetweenTries = 10;

    static CloudSettings? runner;
    static string token = "";
    static bool isLoaded,
        isDirty;
    static double saveAt;

    [StartUp(LoadType.BeforeFirstScene)]
    static void Start()
    {
        if (!App.Headless && !SettingsStore.Ephemeral)
            Connect();
    }

    internal static void Connect()
    {
        ClientSession.LoadSettings = OnSignedIn;
        SettingsStore.KeyChanged += MarkDirty;
        HudLayout.WasReset += MarkAllDirty;
        App.Quitting += SaveAtQuit;
    }

    public static void OnSignedIn(string newToken)
    {
        if (newToken.Length == 0)
        {
            if (!runner)
                return;
            runner.StopRoutines();
            runner.StartRoutine(Leave());
            return;
        }
        if (!runner)
            runner = Scenes.Keep<CloudSettings>();
        // With its routine ends all that the last sign-in still waited for: no answer reaches another captain.
        runner.StopRoutines();
        runner.StartRoutine(Follow(newToken, ClientSession.Uid));
    }

    public static void MarkDirty(string key)
    {
        if (!SyncedKeys.Contain(key))
            return;
        UnsentSettings.Add(key);
        SaveIn(AfterChange);
    }

    public static void MarkAllDirty()
    {
        SaveIn(AfterReset);
        if (isLoaded)
            Preferences.Delete(HudLayout.ResetPendingKey); // the coming copy is without the places already
    }

    static void SaveIn(double seconds) => (isDirty, saveAt) = (true, Clock.Unscaled + seconds);

    /// All between one sign-in and the next.
    static IEnumerator<Wait> Follow(string newToken, string captain)
    {
        // What the last captain changed goes to his copy before the new one's settings take its place.
        if (isLoaded && isDirty)
            yield return Wait.For(Save());
        (token, isLoaded) = (newToken, false);
        UnsentSettings.BelongTo(captain);
        var reply = new ProfileResponse();
        while (!reply.ok)
        {
            var asking = ProfileClient.Send(new ProfileRequest { op = "settings_load", token = token }, TimeoutMs);
            yield return Wait.For(asking);
            reply = asking.Result;
            if (reply.ok)
                break;
            Log.Warning($"Settings: could not load from the server ({Cause(reply)}), using this PC's copy");
            yield return Wait.ForReal(BetweenTries);
        }
        Take(reply.state);
        isLoaded = true;
        while (true)
        {
            yield return Wait.Until(static () => isDirty && Clock.Unscaled >= saveAt);
            yield return Wait.For(Save());
        }
    }

    /// What is changed from now on is the next captain's.
    static IEnumerator<Wait> Leave()
    {
        if (isLoaded && isDirty)
            yield return Wait.For(Save());
        (token, isLoaded) = ("", false);
        if (!UnsentSettings.Any)
            UnsentSettings.BelongTo("");
    }

    static void Take(string state)
    {
        if (state.Length == 0)
        {
            Log.Info("Settings: none stored for this captain yet, uploading this PC's settings");
            // The ship was named by whoever sailed her from here last.
            if (!UnsentSettings.Has(PlayerShipChoice.NameKey))
                PlayerShipChoice.Christen(ClientSession.Name);
            Preferences.Delete(HudLayout.ResetPendingKey); // there are no places that could come back
            SaveIn(AfterLoad);
            return;
        }
        if (!Json.TryRead<SettingsDocument>(state, out var document))
        {
            Log.Warning("Settings: the server's copy cannot be read, using this PC's");
            return;
        }
        var wasReset = Preferences.GetInt(HudLayout.ResetPendingKey) == 1;
        document!.Apply(key =>
            SyncedKeys.Contain(key)
            && !UnsentSettings.Has(key)
            && !(wasReset && key.StartsWith(SyncedKeys.Panels, StringComparison.Ordinal))
        );
        Preferences.Delete(HudLayout.ResetPendingKey);
        if (wasReset || UnsentSettings.Any)
            SaveIn(AfterLoad);
        SettingsStore.Save();
        GameSettings.ReloadFromStore();
        KeyBindings.ReloadFromStore();
        HudLayout.ReloadFromStore();
        Log.Info($"Settings: {document.entries.Count} loaded from the server for this captain");
    }

    static IEnumerator<Wait> Save()
    {
        isDirty = false;
        var sending = ProfileClient.Send(Upload(), TimeoutMs);
        yield return Wait.For(sending);
        if (sending.Result.ok)
            Settle();
        else
        {
            if (!isDirty)
                SaveIn(BetweenTries);
            Log.Warning($"Settings: save failed ({Cause(sending.Result)}), retrying");
        }
    }

    static void SaveAtQuit()
    {
        if (!isDirty || !isLoaded)
            return;
        isDirty = false;
        if (ProfileClient.SendBlocking(Upload(), LastTimeoutMs).ok)
            Settle();
    }

    /// The copy is up to date, unless something changed while it was on its way.
    static void Settle()
    {
        if (isDirty)
            return;
        UnsentSettings.Clear();
        Preferences.Flush();
    }

    static ProfileRequest Upload() =>
        new()
        {
            op = "settings_save",
            token = token,
            state = Json.Write(SettingsDocument.Collect()),
        };

    /// As after a fresh start, for tests.
    internal static void Forget()
    {
        if (runner)
            runner.Object.Destroy();
        runner = null;
        token = "";
        isLoaded = false;
        isDirty = false;
    }

    internal static void Disconnect()
    {
        Forget();
        ClientSession.LoadSettings = static _ => { };
        SettingsStore.KeyChanged -= MarkDirty;
        HudLayout.WasReset -= MarkAllDirty;
        App.Quitting -= SaveAtQuit;
    }

    static string Cause(ProfileResponse reply) => reply.error.Length > 0 ? reply.error : "no answer";
}
