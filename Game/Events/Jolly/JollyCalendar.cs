using System.Globalization;

namespace Harrowdeep.Events.Jolly;

/// On which dates the holiday falls, and what an operator has decided for one of them. All are the server's local dates.
sealed class JollyCalendar
{
    public sealed class DayFile
    {
        public List<JollyDay> days = [];
        public string forced = ""; // "on", "off" or neither
        public string forcedDate = ""; // yyyy-MM-dd
    }

    const string Default = "Events/jolly_roger_days",
        DateForm = "yyyy-MM-dd";
    const int DaysAhead = 400;

    StateFile<DayFile> file = null!;

    public JollyCalendar() => Load();

    public static string Path => EventManager.RealmFile("jolly_calendar");

    public List<JollyDay> Days => file.Value.days;

    /// Whether the holiday is, whatever the dates say; null when they decide.
    public bool? Forced { get; private set; }

    DateTime forcedDate;

    public static DateTime Today => Clock.SettledLocal.Date;

    /// The operators' own copy, else what comes with the game.
    void Load()
    {
        var hasOwn = File.Exists(Path);
        file = new StateFile<DayFile>(Path, "Jolly Roger calendar not saved");
        if (file.Fault is { } fault)
            Log.Warning($"Jolly Roger calendar file unreadable, using the default: {fault}");
        if (!hasOwn || file.Fault != null)
            file.Replace(Shipped());
        var read = file.Value;
        read.days = [.. (read.days ?? []).Where(static day => day != null)];
        foreach (var day in read.days)
        {
            day.countries ??= [];
            day.occasion ??= "";
        }
        Forced = read.forced switch
        {
            "on" => true,
            "off" => false,
            _ => null,
        };
        if (!DateTime.TryParse(read.forcedDate, CultureInfo.InvariantCulture, out forcedDate))
            Forced = null;
        Log.Info($"Jolly Roger calendar: {Days.Count} dates ({(hasOwn && file.Fault == null ? "admin copy " + file.Path : "default")})");
    }

    void Save()
    {
        Write();
        file.Change();
    }

    /// For an operator, who is answered once it is kept. False when the disk refuses.
    public bool KeepNow()
    {
        Write();
        return file.KeepNow();
    }

    void Write()
    {
        var saved = file.Value;
        saved.days = [.. saved.days.OrderBy(static day => (day.month, day.day, day.year))];
        saved.forced = Forced switch
        {
            true => "on",
            false => "off",
            null => "",
        };
        saved.forcedDate = Forced == null ? "" : forcedDate.ToString(DateForm, CultureInfo.InvariantCulture);
    }

    /// For today; null leaves it to the dates again.
    public void Force(bool? on)
    {
        Forced = on;
        forcedDate = Today;
    }

    /// A decision counts for its day alone.
    public void DropOldDecision()
    {
        if (Forced == null || forcedDate.Date == Today)
            return;
        Forced = null;
        Save();
    }

    static DayFile Shipped() => Json.Read<DayFile>(GameRes.Load<TextAsset>(Default)?.Text) ?? new DayFile();

    /// The game's own occasions are translated. What operators write is nobody's to translate.
    public static string Told(JollyDay day) => Shipped().days.Exists(own => own.Title == day.Title) ? day.Title : AsIs.Wrap(day.Title);

    public JollyDay? On(DateTime date) => Days.Find(day => day.IsOn(date));

    /// The next date with its day, today's included.
    public (DateTime Date, JollyDay Day)? Next()
    {
        for (var i = 0; i < DaysAhead; i++)
            if (On(Today.AddDays(i)) is { } day)
                return (Today.AddDays(i), day);
        return null;
    }

    /// Back to what comes with the game; today's decision stays. Answers why that failed, or null.
    public string? Reset()
    {
        var (forced, date) = (Forced, forcedDate);
        try
        {
            // What is still to be written would come back later.
            if (!file.KeepNow())
                return "the file can't be written";
            File.Delete(Path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return e.Message;
        }
        Load();
        (Forced, forcedDate) = (forced, date);
        if (Forced != null)
            Save();
        return null;
    }
}
